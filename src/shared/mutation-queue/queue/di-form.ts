import { appState } from '@/platform/app-state';

import { wakeOutbox } from './enqueue';

/** How many forms are open of a record. */
const open = new Map<string, number>();

/**
 * Keeps a new record on the phone while a form shows it. Once it has left, an edit can only bring some of what its author corrects
 * there. Returns the function that lets it go.
 */
export function holdWhileOpen(resourceId: string): () => void {
  open.set(resourceId, (open.get(resourceId) ?? 0) + 1);
  return () => {
    const others = open.get(resourceId)! - 1;
    if (others > 0) open.set(resourceId, others);
    else open.delete(resourceId);
    wakeOutbox();
  };
}

/** An open form of a phone that was put away holds nothing back: nobody knows when its author goes on. */
export const isHeldByForm = (resourceId: string): boolean =>
  open.has(resourceId) && appState.current() !== 'background';

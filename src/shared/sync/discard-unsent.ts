import { createQueue } from '@/platform/queue';

/** Runs counts of undelivered work and its deletions one at a time, so that an older count never replaces a newer one. */
export const countInTurn = createQueue();

interface DiscardListener {
  begin: () => void;
  /** Runs whether or not the deletion has succeeded. */
  end: () => Promise<unknown>;
}

let listener: DiscardListener | null = null;

/** Registers whoever shows the counts. A process without screens has nobody, and none of their code. */
export function onDiscard(next: DiscardListener): void {
  listener = next;
}

/** Runs a deletion of undelivered work. No count is taken meanwhile, so that nobody mistakes it for a delivery. */
export function discardUnsent<Result>(remove: () => Promise<Result>): Promise<Result> {
  return countInTurn(async () => {
    listener?.begin();
    try {
      return await remove();
    } finally {
      await listener?.end();
    }
  });
}

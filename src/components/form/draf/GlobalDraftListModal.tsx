import { muatNanti } from '@/shared/ui/muat-nanti';
import { usePernah } from '@/shared/util/use-pernah';

import type { LembarDrafProps } from './LembarDraf';

const LembarDraf = muatNanti(() => import('./LembarDraf').then((bagian) => bagian.LembarDraf));

/** All of a user's drafts, by module. The first screens have it, and load it when it first opens. */
export function GlobalDraftListModal(props: LembarDrafProps) {
  return usePernah(props.visible) ? <LembarDraf {...props} /> : null;
}

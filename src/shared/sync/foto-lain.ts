import type { FotoCounts } from '@/shared/foto-queue/queue/hitung';

/** As the photo queue counts its own. */
export type OtherFotoCounts = Pick<FotoCounts, 'waiting' | 'held' | 'failed'>;
type Count = (userId: string) => Promise<OtherFotoCounts>;

export const NO_OTHER_FOTOS: OtherFotoCounts = { waiting: 0, held: 0, failed: 0 };

let count: Count = () => Promise.resolve(NO_OTHER_FOTOS);

/** Registers who knows of a user's photos that wait on the phone without being in the photo queue. */
export function countOtherFotosWith(next: Count): void {
  count = next;
}

/** Counts such photos. None when they can't be counted: the queues are known all the same. */
export const countOtherFotos: Count = (userId) => count(userId).catch(() => NO_OTHER_FOTOS);

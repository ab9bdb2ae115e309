import type { ShownChange } from '@/shared/mutation-queue/queue/rekaman';
import { createsRecord, UNSETTLED } from '@/shared/mutation-queue/row';
import { mergeSnapshotChain, unwrapSnapshot } from '@/shared/offline/merge-pending';
import { parseJson, type PlainObject } from '@/shared/util/json';

type Perubahan = Pick<ShownChange, 'type' | 'status' | 'optimistic_snapshot' | 'expected_from'>;

export const isCreate = ({ type }: Pick<Perubahan, 'type'>) => createsRecord(type);

export const masihMenunggu = ({ status }: Pick<Perubahan, 'status'>) => UNSETTLED.includes(status);

const snapshotDari = ({ optimistic_snapshot }: Perubahan) => parseJson(optimistic_snapshot ?? '');

/** A move from another status than the record has will be refused: somebody has approved or rejected it meanwhile. */
function masihBerlaku({ expected_from }: Perubahan, rekaman: unknown): boolean {
  const status = unwrapSnapshot(rekaman)?.status;
  return !expected_from || (typeof status === 'string' && status.toUpperCase() === expected_from.toUpperCase());
}

/**
 * Lays the edits and status moves that wait, the oldest first, over a record from the server or the offline copies.
 * Without them an officer would edit again from the old values, or submit twice. Changes that the server has accepted
 * are left out: they would hide what happened after them. Returns the same record when nothing waits.
 */
export function denganPerubahanMenunggu<Rekaman>(rekaman: Rekaman, perubahan: readonly Perubahan[]): Rekaman {
  let hasil = rekaman;
  for (const satu of perubahan) {
    if (isCreate(satu) || !masihMenunggu(satu) || !masihBerlaku(satu, hasil)) continue;
    hasil = (mergeSnapshotChain([hasil, snapshotDari(satu)]) as Rekaman | null) ?? hasil;
  }
  return hasil;
}

/** Builds a record from its queued changes. Returns null without a create, because an edit is only a part of a record. */
export function dariPerubahan(perubahan: readonly Perubahan[]): PlainObject | null {
  const adaDasar = perubahan.some((satu) => isCreate(satu) && unwrapSnapshot(snapshotDari(satu)));
  return adaDasar ? mergeSnapshotChain(perubahan.map(snapshotDari)) : null;
}

import type { ShownChange } from '@/shared/mutation-queue/queue/rekaman';
import { createsRecord, UNSETTLED } from '@/shared/mutation-queue/row';
import { mergeSnapshotChain, unwrapSnapshot, withChange } from '@/shared/offline/merge-pending';
import { parseJson, type PlainObject } from '@/shared/util/json';
import { withSeenVersion } from '@/shared/versi/seen-version';

type Perubahan = Pick<
  ShownChange,
  'type' | 'status' | 'updated_at' | 'optimistic_snapshot' | 'expected_from' | 'version'
>;

export const isCreate = ({ type }: Pick<Perubahan, 'type'>) => createsRecord(type);

export const masihMenunggu = ({ status }: Pick<Perubahan, 'status'>) => UNSETTLED.includes(status);

/** What a change shows over its record. */
export const snapshotDari = ({ optimistic_snapshot }: Perubahan) => parseJson(optimistic_snapshot ?? '');

/** A move from another status than the record has will be refused: somebody has approved or rejected it meanwhile. */
function masihBerlaku({ expected_from }: Perubahan, rekaman: unknown): boolean {
  const status = unwrapSnapshot(rekaman)?.status;
  return !expected_from || (typeof status === 'string' && status.toUpperCase() === expected_from.toUpperCase());
}

/**
 * Whether an answer holds a change already: the server had accepted that before it was asked, both by the phone's clock. Null for a
 * change that it hasn't accepted.
 */
export const sudahTermuat = (diterimaPada: number | null, dibaca: number): boolean =>
  diterimaPada !== null && diterimaPada <= dibaca;

const diterimaPada = (satu: Pick<Perubahan, 'status' | 'updated_at'>) => (masihMenunggu(satu) ? null : satu.updated_at);

/** Whether a change has to be laid over a record that was read at this time. */
export const perluDilapis = (satu: Pick<Perubahan, 'type' | 'status' | 'updated_at'>, dibaca: number): boolean =>
  !isCreate(satu) && !sudahTermuat(diterimaPada(satu), dibaca);

/**
 * Lays the edits and status moves that a record doesn't hold yet over it, the oldest first. Without them an officer would
 * edit again from the old values, or submit twice. What the server had accepted before the record was read is left out: it
 * would hide what happened after it. Returns the same record when there is nothing to lay over it.
 */
export function denganPerubahanMenunggu<Rekaman>(
  rekaman: Rekaman,
  perubahan: readonly Perubahan[],
  dibaca: number,
): Rekaman {
  // The server takes a record's changes in their order. So with one that the record holds, it has all earlier ones that were accepted,
  // whatever the times say after the clock was put back. Only one that was refused and is retried still waits before it.
  const belumTermuat = perubahan.filter(
    (satu, ke) => masihMenunggu(satu) || !perubahan.slice(ke).some((lain) => sudahTermuat(diterimaPada(lain), dibaca)),
  );
  let hasil = rekaman;
  for (const satu of belumTermuat) {
    if (isCreate(satu) || !masihBerlaku(satu, hasil)) continue;
    const tampil = withSeenVersion(snapshotDari(satu), satu.version, hasil);
    hasil = (withChange(hasil, tampil) as Rekaman | null) ?? hasil;
  }
  return hasil;
}

/** Builds a record from its queued changes. Returns null without a create, because an edit is only a part of a record. */
export function dariPerubahan(perubahan: readonly Perubahan[]): PlainObject | null {
  const adaDasar = perubahan.some((satu) => isCreate(satu) && unwrapSnapshot(snapshotDari(satu)));
  return adaDasar ? mergeSnapshotChain(perubahan.map(snapshotDari)) : null;
}

import * as v from 'valibot';

import { mergeSnapshotChain, unwrapSnapshot, VERSION_MARK } from '@/shared/offline/merge-pending';

/**
 * An edit names the `updatedAt` that it started from, so that the server notices when somebody else has changed the
 * record since. But the phone's own changes move that time too, and the officer would conflict with himself. So a record
 * gets this mark only when it came from the server while nothing of it waited, and its copy loses it with any change.
 */
const versiSchema = v.object({
  updatedAt: v.pipe(v.string(), v.nonEmpty()),
  /** The ids of the record's outbox rows at the time of the read. The server had accepted all of them. */
  sesudah: v.array(v.string()),
});

type Baris = readonly { id: string }[];

/** Marks a record that the server has answered after it had accepted these changes, and while no other waited. */
export function denganVersi<Rekaman>(rekaman: Rekaman, diterima: Baris): Rekaman {
  const versi = { updatedAt: unwrapSnapshot(rekaman)?.updatedAt, sesudah: diterima.map(({ id }) => id) };
  return v.is(versiSchema, versi) ? (mergeSnapshotChain([rekaman, { [VERSION_MARK]: versi }]) as Rekaman) : rekaman;
}

/** The version that an edit of this record may name, given the record's changes in the outbox now. */
export function versiUntukEdit(asli: unknown, perubahan: Baris): string | undefined {
  const versi = unwrapSnapshot(asli)?.[VERSION_MARK];
  if (!v.is(versiSchema, versi)) return undefined;
  return perubahan.every(({ id }) => versi.sesudah.includes(id)) ? versi.updatedAt : undefined;
}

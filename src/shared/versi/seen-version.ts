import { mergeSnapshotChain, unwrapSnapshot } from '@/shared/offline/merge-pending';
import { sebagaiTeks } from '@/shared/util/nilai';
import { toInstant } from '@/shared/util/wita';

/** When a record was last changed, by the server's clock. An edit names it as the version that its author saw. */
export const changedAt = (record: unknown): number =>
  toInstant(sebagaiTeks(unwrapSnapshot(record)?.updatedAt)).getTime();

/**
 * What an edit changes in a record that is to show it. The record keeps the older version of the two, because the edit may hide what
 * others have written since. With the newer version, the next form would send the edit's values over that without a clash.
 */
export function withSeenVersion(snapshot: unknown, version: unknown, record: unknown): object | null {
  const seen = { updatedAt: version };
  return mergeSnapshotChain([snapshot, changedAt(seen) < changedAt(record) ? seen : null]);
}

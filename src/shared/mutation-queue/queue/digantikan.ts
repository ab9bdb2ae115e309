import type { Statements } from '@/platform/database/types';
import { sqlList } from '@/shared/db/sql';
import { log } from '@/shared/monitoring/log';
import { parseJson, type PlainObject } from '@/shared/util/json';
import { daftarDari, objekAtauKosong } from '@/shared/util/nilai';
import { sameRows } from '@/shared/versi/baris';
import { gabungIsian, menungguFoto, tampilkanGabungan, tampilkanTanpa } from '@/shared/versi/gabung-isian';
import { EVIDENCE, isDeletion, only } from '@/shared/versi/medan';
import { isDaftarBaris } from '@/shared/versi/rincian';

import { partedFieldOf } from '../change-rules';
import { outboxFollowers } from '../followers';
import { changedBy, seenBy, setsFields, withFields } from '../isian';
import { compareQueueOrder } from '../lanes';
import { GIVEN_UP, isStatusMove, type MutationQueueRow } from '../row';
import { writeContent } from './isi-baru';
import { removeMutations } from './rekaman';

/** The fields of a refused change that a later one has set anew. Photos that it deletes say nothing about any others. */
function replacedBy(later: MutationQueueRow, row: MutationQueueRow): string[] {
  const names = Object.keys(changedBy(later)).filter((name) => !isDeletion(name));
  const parted = partedFieldOf(row.type);
  return names.filter((name) => name !== parted?.name || parted.isReplaced(row, later));
}

/** Takes from a refused change the single parts that later ones have set anew. Returns the row as it is now. */
async function leaveParts(
  tx: Statements,
  row: MutationQueueRow,
  later: readonly MutationQueueRow[],
): Promise<MutationQueueRow> {
  const left = partedFieldOf(row.type)?.withoutReplaced(row, later);
  if (!left) return row;
  await writeContent(tx, row.id, left.content);
  if (left.photoGroups.length > 0) await outboxFollowers()?.drop(tx, row.id, left.photoGroups);
  return { ...row, ...left.content };
}

interface Fields {
  seen: PlainObject;
  mine: PlainObject;
}

/**
 * What is left of a refused change after a later one. Where both have changed a list of rows, the later one's rows count as seen and
 * saved there, so that a retry brings only its own.
 */
function afterLater(row: MutationQueueRow, { seen, mine }: Fields, later: MutationQueueRow): Fields {
  const replaced = replacedBy(later, row);
  const change = { seen: seenBy(later) ?? {}, mine: changedBy(later) };
  const rows = {
    seen: gabungIsian({ ...change, now: seen }).joined,
    mine: gabungIsian({ ...change, now: mine }).joined,
  };
  // The totals of a measurement go with its directions.
  const listOf = (name: string) => (isDaftarBaris(name) ? name : 'jurusan');
  const hasChangedRows = (name: string) => !sameRows(rows.mine[listOf(name)], rows.seen[listOf(name)]);
  // New photos have their places in these rows, and screens find them there.
  const isAwaited = menungguFoto(parseJson(row.optimistic_snapshot ?? 'null'));
  const hasNewPhotos = (name: string) => name === EVIDENCE && daftarDari(rows.mine[name], (one) => one).some(isAwaited);
  const isLeft = (name: string) =>
    !replaced.includes(name) || (name in rows.mine && (hasChangedRows(name) || hasNewPhotos(name)));
  const left = (fields: PlainObject) => only(fields, Object.keys(fields).filter(isLeft));
  return { seen: left({ ...seen, ...rows.seen }), mine: left({ ...mine, ...rows.mine }) };
}

/** Takes from a refused change all that the later ones have set anew. Returns whether anything of it is left. */
async function keepRest(
  tx: Statements,
  refused: MutationQueueRow,
  later: readonly MutationQueueRow[],
): Promise<boolean> {
  const row = await leaveParts(tx, refused, later);
  const before = changedBy(row);
  if (!later.some((one) => replacedBy(one, row).some((name) => name in before))) return true;

  const noted = seenBy(row);
  const { seen, mine } = later.reduce<Fields>((left, one) => afterLater(row, left, one), {
    seen: noted ?? {},
    mine: before,
  });
  const gone = Object.keys(before).filter((name) => !(name in mine));
  const snapshot = tampilkanTanpa(parseJson(row.optimistic_snapshot ?? 'null'), gone);
  const rows = only(mine, Object.keys(mine).filter(isDaftarBaris));
  await writeContent(tx, row.id, {
    payload: JSON.stringify(withFields(row.type, objekAtauKosong(parseJson(row.payload)), mine)),
    ...(noted && { seen: JSON.stringify(seen) }),
    // Screens show the edit again once it is retried.
    ...(row.optimistic_snapshot && { optimistic_snapshot: JSON.stringify(tampilkanGabungan(snapshot, rows)) }),
  });
  // The photos of a change with such a field belong to its parts, all others to the record.
  const parted = partedFieldOf(row.type);
  if (parted && gone.includes(parted.name)) await outboxFollowers()?.drop(tx, row.id);
  return Object.keys(mine).length > 0 || Boolean(await outboxFollowers()?.has(tx, row.id));
}

/** Takes from a refused change what these later ones have replaced. Returns whether anything of it is left. */
async function isLeft(tx: Statements, row: MutationQueueRow, later: readonly MutationQueueRow[]): Promise<boolean> {
  if (isStatusMove(row.type)) return !later.some(({ type }) => isStatusMove(type));
  const edits = later.filter(({ type }) => setsFields(type));
  return !setsFields(row.type) || keepRest(tx, row, edits);
}

/**
 * Sees to it that a retry by hand doesn't undo what the server has accepted later: refused edits and corrections lose the
 * fields that the same user's later ones have changed, and an earlier refused status move goes whole. Patrols have their own
 * rules.
 */
export async function dropReplaced(tx: Statements, accepted: readonly MutationQueueRow[]): Promise<void> {
  for (const resourceId of new Set(accepted.map((row) => row.resource_id))) {
    const refused = await tx.all<MutationQueueRow>(
      `SELECT * FROM mutation_queue WHERE resource_id = ? AND status IN ${sqlList(GIVEN_UP)}`,
      [resourceId],
    );
    for (const row of refused) {
      const later = accepted.filter(
        (one) => one.resource_id === resourceId && one.user_id === row.user_id && compareQueueOrder(one, row) > 0,
      );
      if (await isLeft(tx, row, later)) continue;
      await removeMutations(tx, [row.id]);
      log.info('perubahan yang ditolak sudah digantikan', { id: row.id, type: row.type, resourceId });
    }
  }
}

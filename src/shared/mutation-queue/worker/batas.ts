import { transientDelay } from '../jenjang';
import { type MutationQueueRow } from '../row';

export const UKURAN_BATCH = 20;

/** By row: how often the server refused a whole batch that held it. */
const penolakan = new Map<string, number>();

/** In how large a batch a row may go: after two refusals in half a batch, then in a quarter. */
function muat({ id }: MutationQueueRow): number {
  const kali = penolakan.get(id) ?? 0;
  return Math.max(1, UKURAN_BATCH >> Math.max(0, kali - 1));
}

/**
 * The first of the rows, as many as may go together. One row can make the server refuse a whole batch, such as one that
 * is too large: it ends up alone, and the others get through.
 */
export function yangBolehBersama(rows: readonly MutationQueueRow[]): readonly MutationQueueRow[] {
  let batas = rows.length;
  const sisa = rows.findIndex((row, nomor) => {
    batas = Math.min(batas, muat(row));
    return nomor >= batas;
  });
  return sisa < 0 ? rows : rows.slice(0, sisa);
}

/** Returns how long the row has to wait that the server refuses also when it comes alone. */
export function catatPenolakan(rows: readonly MutationQueueRow[]): number | undefined {
  for (const { id } of rows) penolakan.set(id, (penolakan.get(id) ?? 0) + 1);
  const kali = penolakan.get(rows[0]?.id ?? '') ?? 0;
  return rows.length === 1 && kali > 1 ? transientDelay(kali - 1) : undefined;
}

/** Once the server has answered for each row. */
export function lupakanPenolakan(rows: readonly MutationQueueRow[]): void {
  for (const { id } of rows) penolakan.delete(id);
}

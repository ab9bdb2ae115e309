import type { MutationQueueRow } from './row';

type Kolom = 'id' | 'status' | 'updated_at' | 'attempts' | 'last_error' | 'payload' | 'optimistic_snapshot';
type Baris = Pick<MutationQueueRow, 'id' | 'status'> & Partial<Pick<MutationQueueRow, Kolom>>;

/** A text that changes with the rows. Of payload and snapshot it takes the length only: they may be large. */
export function sidikMutasi(rows: readonly Baris[]): string {
  return rows
    .map((row) => {
      const keadaan = [row.id, row.status, row.updated_at ?? 0, row.attempts ?? 0, row.last_error ?? ''];
      return `${[...keadaan, row.payload?.length ?? 0, row.optimistic_snapshot?.length ?? 0].join('|')};`;
    })
    .join('');
}

import type { SqlValue, Statements } from '@/platform/database/types';

/** One "?" for each value, separated by commas. */
export const placeholders = (values: readonly unknown[]) => values.map(() => '?').join();

/** Writes constants of the code, such as a set of statuses, as the list of an `IN`. Any other value is bound instead. */
export const sqlList = (constants: readonly string[]) => `(${constants.map((word) => `'${word}'`).join(', ')})`;

/** Tests against a list that is bound as one JSON text, so it may be longer than a statement has places for values. */
export const IN_JSON_LIST = 'IN (SELECT value FROM json_each(?))';

const CHUNK_SIZE = 40;

/** Cuts a list into parts that are small enough to bind in one statement. */
export function inChunks<Item>(items: readonly Item[]): Item[][] {
  const chunks: Item[][] = [];
  for (let start = 0; start < items.length; start += CHUNK_SIZE) chunks.push(items.slice(start, start + CHUNK_SIZE));
  return chunks;
}

/** Inserts an object whose keys are the table's columns. The table's name and the keys come from the code. */
export async function insertRow(db: Statements, table: string, row: Readonly<Record<string, SqlValue>>): Promise<void> {
  const values = Object.values(row);
  await db.run(`INSERT INTO ${table} (${Object.keys(row).join()}) VALUES (${placeholders(values)})`, values);
}

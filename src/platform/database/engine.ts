import type { SqlValue, Statements } from './types';

export interface Answer {
  rows: unknown[];
  changes: number;
  insertId: number;
}

export type Execute = (sql: string, params: readonly SqlValue[]) => Promise<Answer>;

/** An open database file. It is given one statement at a time. */
export interface Engine {
  execute: Execute;
  close(): Promise<void>;
}

export function statements(execute: Execute): Statements {
  return {
    async run(sql, params = []) {
      const { changes, insertId } = await execute(sql, params);
      return { changes, insertId };
    },
    async first<Row>(sql: string, params: readonly SqlValue[] = []) {
      const { rows } = await execute(sql, params);
      return (rows[0] as Row | undefined) ?? null;
    },
    async all<Row>(sql: string, params: readonly SqlValue[] = []) {
      const { rows } = await execute(sql, params);
      return rows as Row[];
    },
  };
}

export type SqlValue = string | number | null;

export interface RunResult {
  changes: number;
  insertId: number;
}

/** Runs one statement at a time, with bound values. A failing statement rejects. */
export interface Statements {
  run(sql: string, params?: readonly SqlValue[]): Promise<RunResult>;
  first<Row>(sql: string, params?: readonly SqlValue[]): Promise<Row | null>;
  all<Row>(sql: string, params?: readonly SqlValue[]): Promise<Row[]>;
}

/**
 * One connection, shared by the whole app. Every statement waits while somebody's transaction is open, so nothing that
 * one caller writes can be rolled back by another.
 */
export interface Database extends Statements {
  /**
   * Runs the work in one transaction: committed when its promise resolves, rolled back when it rejects or when any of
   * its statements failed, even if the work caught that failure.
   *
   * Inside, only `tx` may be used: a statement on the database itself would wait for the end of this very transaction.
   * As everybody else waits too, a transaction in which nothing runs for some seconds is rolled back.
   */
  transaction<Result>(work: (tx: Statements) => Promise<Result>): Promise<Result>;
  /** Tells which table changed, after the change is committed. Returns the function that ends it. */
  onChange(listener: (table: string) => void): () => void;
  /** Waits for what was started before. */
  close(): Promise<void>;
}

/** Answers at once; the file itself is opened with the first statement, which rejects if that fails. */
export type OpenDatabase = (name: string) => Database;

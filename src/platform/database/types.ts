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

/** How a damaged file is replaced by a new one, with all rows that can still be read. Everybody else waits for it. */
export interface Mending {
  /** Readies a file that was just opened: the settings of its connection, and its tables if they are missing. */
  prepare: (db: Database) => Promise<unknown>;
  /** The tables with what can't be had again from elsewhere. */
  needed: readonly string[];
  /** Is told whether these are whole. What it writes takes effect together with the new file. */
  onMended?: (db: Database, result: { isWhole: boolean }) => Promise<void>;
}

/**
 * Answers at once; the file itself is opened with the first statement, which rejects if that fails. A browser mends nothing: its SQLite
 * doesn't open a second file beside the first.
 */
export type OpenDatabase = (name: string, mending?: Mending) => Database;

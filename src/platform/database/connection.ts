import { createQueue } from '../queue';
import { statements, type Engine, type Execute } from './engine';
import { runTransaction } from './transaction';
import type { Database } from './types';

const WRITE =
  /^\s*(?:with\b.*?\)\s*)?(?:insert|replace|update|delete)\b(?:\s+or\s+\w+)?(?:\s+(?:into|from))?\s+["`[]?(\w+)/is;

/**
 * The one connection of an engine. Which table changed is read from the statement: SQLite's own hook calls back for
 * every single row, and says nothing when a table is emptied.
 */
export function createDatabase(openEngine: () => Engine | Promise<Engine>): Database {
  const inTurn = createQueue();
  const listeners = new Set<(table: string) => void>();
  const changed = new Set<string>();
  let engine: Engine | null = null;
  let isClosed = false;
  let mustRollBack = false;

  const execute: Execute = async (sql, params) => {
    if (isClosed) throw new Error('The database is closed.');
    engine ??= await openEngine();
    const answer = await engine.execute(sql, params);
    const table = WRITE.exec(sql)?.[1];
    if (table && answer.changes > 0) changed.add(table);
    return answer;
  };

  async function rollBack(): Promise<void> {
    try {
      await execute('ROLLBACK', []);
    } catch (reason) {
      // After some failures SQLite has already rolled back by itself.
      if (!/no transaction is active/.test(String(reason))) throw reason;
    }
    mustRollBack = false;
  }

  /** Runs what is either stored or undone as a whole, and then tells what it changed. */
  const runWhole = <Result>(job: () => Promise<Result>) =>
    inTurn(async () => {
      if (mustRollBack) await rollBack();
      changed.clear();
      const result = await job();
      for (const table of changed) {
        // A listener that throws must not turn a stored change into a failed one.
        for (const listener of listeners) void Promise.resolve(table).then(listener);
      }
      return result;
    });

  return {
    ...statements((sql, params) => runWhole(() => execute(sql, params))),
    transaction: (work) =>
      runWhole(async () => {
        mustRollBack = true;
        try {
          const result = await runTransaction(execute, work);
          mustRollBack = false;
          return result;
        } catch (reason) {
          // If this fails, the next statement tries it again before it runs.
          await rollBack().catch(() => {});
          throw reason;
        }
      }),
    onChange(listener) {
      const own = (table: string) => listener(table);
      listeners.add(own);
      return () => void listeners.delete(own);
    },
    close: () =>
      inTurn(async () => {
        isClosed = true;
        await engine?.close();
        engine = null;
      }),
  };
}

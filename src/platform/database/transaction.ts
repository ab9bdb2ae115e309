import { createQueue } from '../queue';
import { statements, type Execute } from './engine';
import type { Statements } from './types';

const IDLE_LIMIT_MS = 3000;

// Taken when the file loads: a test that moves its fake clock forward must not end a transaction with it.
const { setTimeout, clearTimeout } = globalThis;

/** A promise that rejects when nothing has happened for too long. */
function createIdleLimit() {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let reject: (reason: Error) => void;
  const exceeded = new Promise<never>((_, rejectPromise) => {
    reject = rejectPromise;
  });
  const stop = () => clearTimeout(timer);
  const start = () => {
    stop();
    timer = setTimeout(() => {
      const rule = 'Inside, use only its own "tx", and wait for nothing but the database.';
      reject(new Error(`Rolled back: nothing ran in this transaction for ${IDLE_LIMIT_MS} ms. ${rule}`));
    }, IDLE_LIMIT_MS);
  };
  return { exceeded, start, stop };
}

/** Begins, works and commits. When it rejects, nothing of it runs any more, and the caller has to roll back. */
export async function runTransaction<Result>(
  execute: Execute,
  work: (tx: Statements) => Promise<Result>,
): Promise<Result> {
  const inTurn = createQueue();
  const idle = createIdleLimit();
  let refusal: { reason: unknown } | null = null;

  const tx = statements((sql, params) =>
    inTurn(async () => {
      if (refusal) throw refusal.reason;
      idle.stop();
      try {
        return await execute(sql, params);
      } catch (reason) {
        // SQLite may have rolled back by itself: whatever came next would be stored on its own.
        refusal = { reason };
        throw reason;
      } finally {
        idle.start();
      }
    }),
  );
  const end = () => {
    idle.stop();
    refusal = { reason: new Error('This transaction has ended.') };
  };

  await execute('BEGIN IMMEDIATE', []);
  idle.start();
  try {
    const result = await Promise.race([work(tx), idle.exceeded]);
    await inTurn(async () => {
      if (refusal) throw refusal.reason;
      end();
      await execute('COMMIT', []);
    });
    return result;
  } catch (reason) {
    await inTurn(end);
    throw reason;
  }
}

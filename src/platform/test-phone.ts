import { mkdirSync, readdirSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';

declare global {
  var testPhone: { folder: string; secrets: Map<string, string> } | undefined;
}

function isRunning(pid: number): boolean {
  try {
    return process.kill(pid, 0);
  } catch {
    return false;
  }
}

/**
 * One folder for each process of the test run. Jest tells nobody when it ends, so the next run clears up after it. Nobody may remove
 * another user's folders, so each user of the computer has his own place for them.
 */
function createFolder(): string {
  const home = path.join(tmpdir(), `dorirur-test-${process.getuid?.() ?? ''}`);
  mkdirSync(home, { recursive: true });
  for (const pid of readdirSync(home)) {
    if (Number(pid) === process.pid || !isRunning(Number(pid))) {
      rmSync(path.join(home, pid), { recursive: true, force: true });
    }
  }
  return path.join(home, String(process.pid));
}

/**
 * What a phone keeps. It's the same for a whole test file and outlasts `jest.resetModules()`, so that a test can restart
 * the app by loading its modules again.
 */
export const testPhone = (globalThis.testPhone ??= { folder: createFolder(), secrets: new Map<string, string>() });

/**
 * Removes a folder into which the last test may still be writing photos. Node empties a folder only once, also with `maxRetries`. The
 * app begins no new file while this runs, so a few tries are enough without a pause.
 */
function removeAll(folder: string, tries = 10): void {
  try {
    rmSync(folder, { recursive: true, force: true });
  } catch (failure) {
    if (tries === 1) throw failure;
    removeAll(folder, tries - 1);
  }
}

/** Starts with an empty phone. Close databases before. */
export function wipeTestPhone(): void {
  removeAll(testPhone.folder);
  testPhone.secrets.clear();
}

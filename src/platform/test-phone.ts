import { mkdirSync, mkdtempSync, readdirSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';

interface TestPhone {
  /** With "/" on every system, as in the addresses of a phone's files. */
  folder: string;
  secrets: Map<string, string>;
  /** Those that the app has opened. */
  databases: Set<{ close(): void }>;
}

declare global {
  var testPhone: TestPhone | undefined;
}

function isRunning(pid: number): boolean {
  try {
    return process.kill(pid, 0);
  } catch {
    return false;
  }
}

/**
 * One folder for each test file. Jest tells nobody when it ends, so the next file clears up after it. Nobody may remove another user's
 * folders, so each user of the computer has his own place for them.
 */
function createFolder(): string {
  const home = path.join(tmpdir(), `dorirur-test-${process.getuid?.() ?? ''}`);
  mkdirSync(home, { recursive: true });
  for (const pid of readdirSync(home)) {
    if (Number(pid) !== process.pid && isRunning(Number(pid))) continue;
    try {
      rmSync(path.join(home, pid), { recursive: true, force: true });
    } catch {
      // Windows deletes no open file, such as a database of the last test file. A later one can.
    }
  }
  const ours = path.join(home, String(process.pid));
  mkdirSync(ours, { recursive: true });
  return mkdtempSync(path.join(ours, 'phone-')).replaceAll(path.sep, '/');
}

const newPhone = (): TestPhone => ({ folder: createFolder(), secrets: new Map(), databases: new Set() });

/**
 * What a phone keeps. It's the same for a whole test file and outlasts `jest.resetModules()`, so that a test can restart
 * the app by loading its modules again.
 */
export const testPhone = (globalThis.testPhone ??= newPhone());

/** Windows deletes no file that is open. */
function closeDatabases(): void {
  testPhone.databases.forEach((database) => database.close());
  testPhone.databases.clear();
}

// When this file is loaded again, the app was killed, which closes all that it had open.
closeDatabases();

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

/** Starts with an empty phone. What still has a database open meets a closed one. */
export function wipeTestPhone(): void {
  closeDatabases();
  removeAll(testPhone.folder);
  testPhone.secrets.clear();
}

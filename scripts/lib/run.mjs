import { spawn } from 'node:child_process';
import { mkdirSync } from 'node:fs';
import path from 'node:path';
import { fileURLToPath } from 'node:url';

export const ROOT = path.resolve(path.dirname(fileURLToPath(import.meta.url)), '../..');
export const CACHE = path.join(ROOT, '.cache');

const running = new Set();

// A terminal's Ctrl+C reaches the children by itself, any other end of this process doesn't.
process.on('exit', () => {
  // npm would go on for a while, and get in the way of the next installation.
  for (const child of running) child.kill(child.spawnfile === 'npm' ? 'SIGKILL' : 'SIGTERM');
});
process.once('SIGINT', () => process.exit(process.exitCode ?? 130));
process.once('SIGTERM', () => process.exit(143));
// The shell between npm and us dies of a signal without passing it on.
const parent = process.ppid;
if (process.env.npm_lifecycle_event) setInterval(() => process.ppid === parent || process.exit(143), 300).unref();

/** The exit code; not zero either when the program was ended or couldn't be started. */
function codeOf(child) {
  running.add(child);
  return new Promise((resolve) => {
    const end = (code) => {
      running.delete(child);
      resolve(code ?? 1);
    };
    child.once('close', end);
    child.once('error', () => end(1));
  });
}

/** Runs a program of the system. */
export function run(program, ...args) {
  const options = { cwd: ROOT, stdio: 'inherit' };
  if (process.platform !== 'win32') return codeOf(spawn(program, args, options));
  // That shell ends a name at its first space, and a command at an "&". But when npm's own name is quoted, npm looks for itself in our
  // folder. No part may end with a backslash, which would take the closing quote for its own.
  const command = [program, ...args].map((part) => (/[^\w.:/\\-]/.test(part) ? `"${part}"` : part)).join(' ');
  return codeOf(spawn(command, { ...options, shell: true }));
}

/**
 * Runs a JavaScript file, named from the project's folder. It needs neither a shell nor npx, so it is the same on all
 * systems and nothing stands between us and the process that we may have to end. `node` are options of Node itself.
 */
export function start({ script, args = [], env = {}, stdio = 'inherit', node = [] }) {
  const child = spawn(process.execPath, [...node, path.join(ROOT, script), ...args], {
    cwd: ROOT,
    env: { ...process.env, ...env },
    stdio,
  });
  return { child, code: codeOf(child) };
}

/** A command of Expo for `start`: without account and statistics, and with caches that belong to this checkout. */
export function expo(...args) {
  const temporary = path.join(CACHE, 'tmp');
  mkdirSync(temporary, { recursive: true });
  return {
    script: 'node_modules/expo/bin/cli',
    args,
    env: { EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', TMPDIR: temporary, TEMP: temporary, TMP: temporary },
  };
}

/** Says every 20 seconds that a long piece of work goes on, to whoever would take it for stuck. */
export function withSigns(what, work) {
  const startedAt = Date.now();
  const seconds = () => Math.round((Date.now() - startedAt) / 1000);
  const timer = setInterval(() => console.log(`  ${what} (${seconds()} s so far)`), 20_000);
  return work.finally(() => clearInterval(timer));
}

/** Ends the command with a sentence that says what to do, not with a stack trace. */
export function fail(message) {
  console.error(`\n✗ ${message}`);
  process.exit(1);
}

// Formatting, lint, import directions, both type checks and unit tests; with names of folders or files only those.
import { spawnSync } from 'node:child_process';

const only = process.argv.slice(2);
const where = only.length > 0 ? only : ['.'];

const steps = [
  ['Format', 'prettier', '--check', '--log-level', 'warn', ...where],
  ['Lint', 'eslint', '--max-warnings', '0', ...where],
  ['Arah impor', 'depcruise', '--output-type', 'err', 'index.ts', 'src', 'server'],
  ['Tipe (Android)', 'tsc', '--noEmit'],
  ['Tipe (peramban)', 'tsc', '--noEmit', '-p', 'tsconfig.web.json'],
  ['Tes', 'jest', '--passWithNoTests', ...only],
];

let failed = false;
for (const [title, tool, ...args] of steps) {
  const started = Date.now();
  const { status } = spawnSync('npx', ['--no-install', tool, ...args], {
    stdio: 'inherit',
    shell: process.platform === 'win32',
  });
  const seconds = ((Date.now() - started) / 1000).toFixed(1);
  console.log(`${status === 0 ? '✓' : '✗'} ${title} (${seconds} s)`);
  failed ||= status !== 0;
}
process.exit(failed ? 1 : 0);

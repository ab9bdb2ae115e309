// Formatting, lint, import directions, both type checks and unit tests; with names of folders or files only those.
import { runSteps } from './lib/steps.mjs';

const only = process.argv.slice(2);
const where = only.length > 0 ? only : ['.'];

const reading = await runSteps([
  {
    title: 'Format',
    script: 'node_modules/prettier/bin/prettier.cjs',
    args: ['--check', '--log-level', 'warn', ...where],
  },
  {
    title: 'Lint',
    script: 'node_modules/eslint/bin/eslint.js',
    args: ['--max-warnings', '0', '--no-error-on-unmatched-pattern', '--no-warn-ignored', ...where],
  },
  {
    title: 'Arah impor',
    script: 'node_modules/dependency-cruiser/bin/dependency-cruise.mjs',
    args: ['--output-type', 'err', 'index.ts', 'src', 'server'],
  },
  { title: 'Tipe (Android)', script: 'node_modules/typescript/bin/tsc', args: ['--noEmit'] },
  {
    title: 'Tipe (peramban)',
    script: 'node_modules/typescript/bin/tsc',
    args: ['--noEmit', '-p', 'tsconfig.web.json'],
  },
]);
// Tests wait for real answers; beside five busy compilers those may come too late.
const running = await runSteps([
  { title: 'Tes', script: 'node_modules/jest/bin/jest.js', args: ['--passWithNoTests', ...only] },
]);

const failed = [...reading, ...running];
if (failed.length > 0) console.error(`\n✗ Gagal: ${failed.join(', ')}`);
process.exitCode = failed.length > 0 ? 1 : 0;

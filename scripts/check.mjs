// Formatting, lint, import directions, both type checks and unit tests; with names of folders or files only those.
import { runSteps } from './lib/steps.mjs';

const only = process.argv.slice(2);
const where = ['--no-error-on-unmatched-pattern', ...(only.length > 0 ? only : ['.'])];

const step = (title, tool, ...args) => ({ title, script: `node_modules/${tool}`, args });

const reading = await runSteps([
  step('Format', 'prettier/bin/prettier.cjs', '--check', '--log-level', 'warn', ...where),
  step('Lint', 'eslint/bin/eslint.js', '--max-warnings', '0', '--no-warn-ignored', ...where),
  step('Arah impor', 'dependency-cruiser/bin/dependency-cruise.mjs', '-T', 'err', 'index.ts', 'src', 'server'),
  step('Tipe (Android)', 'typescript-7/bin/tsc', '--noEmit'),
  step('Tipe (peramban)', 'typescript-7/bin/tsc', '--noEmit', '-p', 'tsconfig.web.json'),
]);
// Tests wait for real answers; beside five busy compilers those may come too late.
const running = await runSteps([step('Tes', 'jest/bin/jest.js', '--passWithNoTests', ...only)]);

const failed = [...reading, ...running];
if (failed.length > 0) console.error(`\n✗ Gagal: ${failed.join(', ')}`);
process.exitCode = failed.length > 0 ? 1 : 0;

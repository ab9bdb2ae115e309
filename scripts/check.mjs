// Formatting, lint, import directions, unused code, both type checks and unit tests. With names of folders or files it
// checks only those, without unused code, and with --no-tests it leaves the tests out.
import { existsSync, mkdirSync, rmSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { parseArgs } from 'node:util';

import { installPackages } from './lib/packages.mjs';
import { CACHE, fail, ROOT } from './lib/run.mjs';
import { runSteps } from './lib/steps.mjs';

const { values, positionals } = parseArgs({ options: { 'no-tests': { type: 'boolean' } }, allowPositionals: true });
const only = positionals.map((name) => path.relative(ROOT, path.resolve(ROOT, name)).replaceAll(path.sep, '/') || '.');
const missing = only.filter((name) => !existsSync(path.join(ROOT, name)));
if (missing.length > 0) fail(`There is no folder or file named ${missing.join(', ')}`);

const step = (title, tool, ...args) => ({ title, script: `node_modules/${tool}`, args });

/** The given TypeScript configuration, narrowed to the named folders and what they import. */
function narrowed(config) {
  if (only.length === 0) return config;
  const file = path.join(CACHE, `${process.pid}-${config}`);
  const include = [...only, 'src/**/*.d.ts', '.expo/types/*.ts'].map((name) => `../${name}`);
  mkdirSync(CACHE, { recursive: true });
  writeFileSync(file, JSON.stringify({ extends: `../${config}`, include }));
  process.once('exit', () => rmSync(file, { force: true }));
  return file;
}

// Each further checker repeats much of the work of the others and keeps its own copy of the types.
const types = (title, config) => step(title, 'typescript-7/bin/tsc', '--checkers', '2', '-p', narrowed(config));

// Whether something is called can only be told from the whole app. With `--cache` knip takes a renamed file for unused.
const unused = step('Unused code', 'knip/bin/knip.js', '--production', '--reporter', './scripts/lint/unused.mjs');

const where = ['--no-error-on-unmatched-pattern', ...(only.length > 0 ? only : ['.'])];

const stages = [
  [
    step('Format', 'oxfmt/bin/oxfmt', '--check', ...where),
    step('Lint', 'oxlint/bin/oxlint', '--threads', '2', ...where),
    { title: 'Import directions', script: 'scripts/imports.mjs', args: only },
    ...(only.length === 0 ? [unused] : []),
  ],
  // Lint and each type check hold all types in memory, so they take turns.
  [types('Types (Android)', 'tsconfig.json')],
  [types('Types (browser)', 'tsconfig.web.json')],
];
// Jest takes each name as a pattern.
const patterns = only.map((name) => name.replace(/[()[\]+]/g, '\\$&'));
if (!values['no-tests']) stages.push([step('Tests', 'jest/bin/jest.js', '--passWithNoTests', ...patterns)]);

await installPackages();
await import('./route-types.mjs');
const failed = [];
for (const steps of stages) failed.push(...(await runSteps(steps)));
if (failed.length > 0) console.error(`\n✗ Failed: ${failed.join(', ')}`);
process.exitCode = failed.length > 0 ? 1 : 0;

// Checks who imports whom. It always reads the whole tree, since a circle can run through any of it, and reports what
// concerns the named folders or files.
import { readFileSync } from 'node:fs';
import path from 'node:path';

import { filesIn } from './lib/files.mjs';
import { ROOT } from './lib/run.mjs';
import { importFaults } from './lint/import-rules.mjs';

/** The formatter writes all imports with single quotes. Those of packages are the business of lint. */
const OWN_IMPORT = /\b(?:from|import|require)\s*\(?\s*'((?:@|\.\.?)(?:\/[^']*)?)'/g;

const ENDINGS = ['', '/index'].flatMap((index) =>
  ['', '.web', '.node'].flatMap((place) => [`${index}${place}.ts`, `${index}${place}.tsx`]),
);

const sources = ['src', 'server'].flatMap((folder) => filesIn(ROOT, folder)).filter((file) => /\.tsx?$/.test(file));
const known = new Set(['index.ts', ...sources]);

/** Pictures and fonts are left out, and so is what doesn't exist: the type check reports that. */
function importsOf(file) {
  const names = [...readFileSync(path.join(ROOT, file), 'utf8').matchAll(OWN_IMPORT)].map(([, name]) => name);
  return names.flatMap((name) => {
    const base = name.startsWith('@') ? `src${name.slice(1)}` : path.posix.join(path.posix.dirname(file), name);
    return ENDINGS.map((ending) => base + ending).find((candidate) => known.has(candidate)) ?? [];
  });
}

const only = process.argv.slice(2);
const isAsked = (file) => only.length === 0 || only.some((name) => name === '.' || `${file}/`.startsWith(`${name}/`));

const graph = new Map([...known].map((file) => [file, [...new Set(importsOf(file))]]));
const faults = importFaults(graph).filter(({ files }) => files.some(isAsked));
for (const { message } of faults) console.error(message);
process.exitCode = faults.length > 0 ? 1 : 0;

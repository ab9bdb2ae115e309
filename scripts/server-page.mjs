// Writes docs/server.md, which tells the people of the real server what the app asks of it, from the stand-in's tables.
import { rmSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { pathToFileURL } from 'node:url';

import { build } from 'esbuild';

import { CACHE, ROOT } from './lib/run.mjs';

const outfile = path.join(CACHE, `server-page-${process.pid}.mjs`);
await build({
  stdin: {
    contents: `export { describeInterface } from './server/interface'; export { features } from './server/features';`,
    resolveDir: ROOT,
  },
  outfile,
  bundle: true,
  platform: 'node',
  format: 'esm',
  packages: 'external',
});
const { describeInterface, features } = await import(pathToFileURL(outfile));
rmSync(outfile);
writeFileSync(path.join(ROOT, 'docs/server.md'), describeInterface(features));
process.exit();

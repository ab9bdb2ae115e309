import path from 'node:path';

import { CACHE, ROOT, start } from './run.mjs';

/** `npm start 4200` works in every terminal. Those of Windows don't know `PORT=4200 npm start`. */
export const STAND_IN_PORT = process.argv.slice(2).find(Number) ?? process.env.PORT ?? '4100';

/** Starts the stand-in server with demo data; it introduces itself and its accounts. Needs the project's packages. */
export async function startStandIn(...args) {
  const { build, stop } = await import('esbuild');
  const outfile = path.join(CACHE, 'server.mjs');
  await build({
    entryPoints: [path.join(ROOT, 'server/main.ts')],
    outfile,
    bundle: true,
    platform: 'node',
    format: 'esm',
    packages: 'external',
  });
  await stop();
  return start({ script: '.cache/server.mjs', args: ['--port', STAND_IN_PORT, ...args] });
}

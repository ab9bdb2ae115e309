import path from 'node:path';

import { copyDatabaseWorker } from './database-worker.mjs';
import { copyMapWorker } from './map-worker.mjs';
import { buildOcrWorker } from './ocr-worker.mjs';
import { expo, ROOT, start } from './run.mjs';

/** Starts the server of `npm run dev`, which gives the app to browsers and phones. Needs the project's packages. */
export async function startMetro({ apiUrl }) {
  const folder = path.join(ROOT, 'public');
  copyDatabaseWorker(folder);
  copyMapWorker(folder);
  await buildOcrWorker(folder);
  const { env, ...command } = expo('start');
  const node = ['--require', path.join(ROOT, 'scripts/lib/no-debugger.cjs')];
  return start({ ...command, node, env: { ...env, EXPO_PUBLIC_API_URL: apiUrl } });
}

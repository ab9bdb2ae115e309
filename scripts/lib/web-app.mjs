import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import path from 'node:path';

import { copyDatabaseWorker } from './database-worker.mjs';
import { fingerprintOf, replaceFolder } from './files.mjs';
import { copyMapWorker } from './map-worker.mjs';
import { buildOcrWorker } from './ocr-worker.mjs';
import { CACHE, expo, fail, ROOT, withSigns } from './run.mjs';
import { addServiceWorker } from './service-worker.mjs';
import { runSteps } from './steps.mjs';

export const WEB_APP = path.join(ROOT, 'dist');

// In the folder itself: whatever else is exported there takes it away.
const BUILT_FROM = path.join(WEB_APP, '.built-from');
const SOURCES = [
  'index.ts',
  'src',
  'assets',
  'scripts/lib',
  'scripts/web',
  '.env',
  '.env.local',
  'app.json',
  'app.config.js',
  'babel.config.js',
  'metro.config.js',
  'package.json',
  'package-lock.json',
];

/** Changes with everything that the built app is made from. */
function fingerprint() {
  const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
  // `npm run dev` puts the workers there too, in folders that begin with "@". They are made anew for each build.
  const ownPublic = readdirSync(path.join(ROOT, 'public')).filter((name) => !name.startsWith('@'));
  const sources = [...SOURCES, ...ownPublic.map((name) => `public/${name}`)];
  return createHash('sha256')
    .update(JSON.stringify([fingerprintOf(ROOT, sources), settings]))
    .digest('hex');
}

/**
 * Builds the browser app into dist/, unless it was built from these very sources; tells whether it did. Needs the
 * project's packages.
 */
export async function buildWebApp() {
  const sources = fingerprint();
  const builtFrom = existsSync(BUILT_FROM) && readFileSync(BUILT_FROM, 'utf8');
  if (builtFrom === sources) return false;

  console.log('Building the browser app, which may take some minutes…');
  // Beside the old build, which may be in use until the new one is whole.
  const folder = path.join(CACHE, `web-app-${process.pid}`);
  process.once('exit', () => rmSync(folder, { recursive: true, force: true }));
  const step = { title: 'Browser app', quiet: true, ...expo('export', '-p', 'web', '--output-dir', folder) };
  if ((await withSigns('Still building', runSteps([step]))).length > 0) fail("The browser app couldn't be built.");
  copyDatabaseWorker(folder);
  copyMapWorker(folder);
  await buildOcrWorker(folder);
  addServiceWorker(folder);

  await replaceFolder(WEB_APP, folder).catch(({ message }) =>
    fail(`The new build couldn't take the place of dist/. End what uses that folder, and start again.\n  ${message}`),
  );
  writeFileSync(BUILT_FROM, sources);
  return true;
}

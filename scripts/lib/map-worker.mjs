import { cpSync, rmSync } from 'node:fs';
import path from 'node:path';

import { ROOT } from './run.mjs';

const WORKER = path.join(ROOT, 'node_modules/maplibre-gl/dist/maplibre-gl-worker.mjs');

/**
 * Puts the worker that prepares what the browser's maps draw into a folder that is served. Its name there ends with ".js": nginx
 * doesn't know ".mjs" as a script, and the browser would refuse the worker.
 */
export function copyMapWorker(folder) {
  const target = path.join(folder, '@maplibre');
  // It may still hold the worker under its earlier name, which every browser would download too.
  rmSync(target, { recursive: true, force: true });
  cpSync(WORKER, path.join(target, 'worker.js'));
}

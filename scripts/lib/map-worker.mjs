import { cpSync } from 'node:fs';
import path from 'node:path';

import { ROOT } from './run.mjs';

const WORKER = 'maplibre-gl-worker.mjs';

/** Puts the worker that prepares what the browser's maps draw into a folder that is served. */
export function copyMapWorker(folder) {
  cpSync(path.join(ROOT, 'node_modules/maplibre-gl/dist', WORKER), path.join(folder, '@maplibre', WORKER));
}

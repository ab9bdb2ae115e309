import path from 'node:path';

/** Every command starts its programs in the project's folder. A bundled file could not find it from its own place. */
export const ROOT = process.cwd();
export const CACHE = path.join(ROOT, '.cache');
export const WEB_APP = path.join(ROOT, 'dist');

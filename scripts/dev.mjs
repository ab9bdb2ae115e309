// The app with fast refresh, against a stand-in server with demo data.
import path from 'node:path';

import { copyDatabaseWorker } from './lib/database-worker.mjs';
import { copyMapWorker } from './lib/map-worker.mjs';
import { buildOcrWorker } from './lib/ocr-worker.mjs';
import { installPackages } from './lib/packages.mjs';
import { expo, fail, ROOT, start } from './lib/run.mjs';
import { STAND_IN_PORT, startStandIn } from './lib/stand-in.mjs';

await installPackages();
copyDatabaseWorker(path.join(ROOT, 'public'));
copyMapWorker(path.join(ROOT, 'public'));
await buildOcrWorker(path.join(ROOT, 'public'));
const server = await startStandIn();
const { env, ...command } = expo('start');
const metro = start({ ...command, env: { ...env, EXPO_PUBLIC_API_URL: `http://127.0.0.1:${STAND_IN_PORT}` } });

process.exitCode = 0; // Ctrl+C is how this command normally ends.
void server.code.then(() => fail('The server has stopped. To take another port: PORT=4200 npm run dev'));
process.exit(await metro.code);

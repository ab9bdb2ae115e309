// The app with fast refresh, against a stand-in server with demo data.
import { startMetro } from './lib/metro.mjs';
import { installPackages } from './lib/packages.mjs';
import { fail } from './lib/run.mjs';
import { STAND_IN_PORT, startStandIn } from './lib/stand-in.mjs';

await installPackages();
const server = await startStandIn();
const metro = await startMetro({ apiUrl: `http://127.0.0.1:${STAND_IN_PORT}` });

process.exitCode = 0; // Ctrl+C is how this command normally ends.
void server.code.then(() => fail('The server has stopped. To take another port: npm run dev 4200'));
process.exit(await metro.code);

// The browser app and a stand-in server with demo data on one address.
import { installPackages } from './lib/packages.mjs';
import { fail } from './lib/run.mjs';
import { startStandIn } from './lib/stand-in.mjs';
import { buildWebApp, WEB_APP } from './lib/web-app.mjs';

await installPackages();
const isNew = await buildWebApp();
if (isNew) console.log('A browser that has opened the app before shows the new version once the page was reloaded.');
process.exitCode = 0; // Ctrl+C is how this command normally ends.
const server = await startStandIn('--web', WEB_APP);
if ((await server.code) !== 0) fail('The server has stopped. To take another port: npm start 4200');

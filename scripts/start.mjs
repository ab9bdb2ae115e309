// The browser app and a stand-in server with demo data on one address.
import { installPackages } from './lib/packages.mjs';
import { fail } from './lib/run.mjs';
import { startStandIn } from './lib/stand-in.mjs';
import { buildWebApp, WEB_APP } from './lib/web-app.mjs';

await installPackages();
const isNew = await buildWebApp();
if (isNew) console.log('Peramban yang pernah membuka aplikasi ini menampilkan versi baru setelah dimuat ulang sekali.');
process.exitCode = 0; // Ctrl+C is how this command normally ends.
const server = await startStandIn('--web', WEB_APP);
if ((await server.code) !== 0) fail('Server berhenti. Untuk memakai port lain: PORT=4200 npm start');

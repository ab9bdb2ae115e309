// The journeys in a real browser, all or those whose file names contain one of the given words.
import { installPackages } from './lib/packages.mjs';
import { start } from './lib/run.mjs';
import { buildWebApp } from './lib/web-app.mjs';

await installPackages();
await buildWebApp();
const args = ['--config', 'e2e/jest.config.js', ...process.argv.slice(2)];
process.exitCode = await start({ script: 'node_modules/jest/bin/jest.js', args }).code;

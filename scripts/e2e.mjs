// The journeys in a real browser, all or those whose file names contain one of the given words.
import { installPackages } from './lib/packages.mjs';
import { start } from './lib/run.mjs';
import { buildWebApp } from './lib/web-app.mjs';

await installPackages();
await buildWebApp();
// Jest looks for a word in the whole path, where the name of the checkout's own folder would match every journey.
const words = process.argv.slice(2);
const args = [
  '--config',
  'e2e/jest.config.js',
  ...(words.some((word) => word.startsWith('-')) ? words : words.map((word) => `${word}[^/]*$`)),
];
process.exitCode = await start({ script: 'node_modules/jest/bin/jest.js', args }).code;

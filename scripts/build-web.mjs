// Builds the browser app into dist/.
import { installPackages } from './lib/packages.mjs';
import { buildWebApp } from './lib/web-app.mjs';

await installPackages();
await buildWebApp();

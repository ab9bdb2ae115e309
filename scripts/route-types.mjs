// Writes the types of all addresses from the files of src/routes/, so that the compiler refuses a link to no screen.
// It calls Expo's generator directly: `expo customize tsconfig.json` writes the same file, but takes seconds.
import { mkdirSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import path from 'node:path';

import { filesIn } from './lib/files.mjs';
import { ROOT } from './lib/run.mjs';

const requireBeside = (require, name) => createRequire(require.resolve(`${name}/package.json`));
const requireOfCli = ['expo', '@expo/cli'].reduce(requireBeside, createRequire(import.meta.url));
const { getTypedRoutesDeclarationFile } = requireOfCli('@expo/router-server/build/typed-routes/generate');

const files = filesIn(path.join(ROOT, 'src/routes')).map((file) => `./${file}`);
// The generator takes a bundler's `require.context`, and needs only the names in it.
const context = Object.assign(() => ({ default() {} }), { keys: () => files });
const types = getTypedRoutesDeclarationFile(context);

mkdirSync(path.join(ROOT, '.expo/types'), { recursive: true });
writeFileSync(path.join(ROOT, '.expo/types/router.d.ts'), types);

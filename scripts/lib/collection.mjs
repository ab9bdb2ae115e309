import { readdirSync, rmSync } from 'node:fs';
import path from 'node:path';

import { ensureBrowser } from './browser.mjs';
import { drawnPictures } from './drawn-pictures.mjs';
import { installPackages } from './packages.mjs';
import { CACHE, ROOT, start } from './run.mjs';
import { buildWebApp } from './web-app.mjs';

/**
 * Gives all files of e2e/NAME/ to the `main` of e2e/support/NAME/, so that a feature joins by adding a file. Builds the
 * browser app first, and answers with the exit code. `node` are options of Node itself.
 */
export async function runCollection(name, node) {
  await installPackages();
  await buildWebApp();

  const files = readdirSync(path.join(ROOT, 'e2e', name)).filter((file) => file.endsWith('.ts'));
  const contents = `
    import { main } from './e2e/support/${name}/main';
    ${files.map((file, index) => `import * as file${index} from './e2e/${name}/${file}';`).join('\n')}
    // Playwright only closes the browser then, and the next one would open.
    process.once('SIGTERM', () => process.exit(143));
    const files = { ${files.map((file, index) => `'${path.basename(file, '.ts')}': file${index}`).join()} };
    process.exit((await main(files).catch((failure) => console.error('✗', failure))) ? 0 : 1);`;

  const outfile = path.join(CACHE, `${name}-${process.pid}.mjs`);
  process.once('exit', () => rmSync(outfile, { force: true }));
  const { build, stop } = await import('esbuild');
  await build({
    stdin: { contents, resolveDir: ROOT },
    outfile,
    bundle: true,
    platform: 'node',
    format: 'esm',
    packages: 'external',
    resolveExtensions: ['.node.ts', '.ts'],
    sourcemap: 'inline',
  });
  await stop();

  const env = {
    CHROMIUM: await ensureBrowser(),
    PICTURES: drawnPictures(),
    NODE_OPTIONS: '--enable-source-maps',
  };
  return start({ script: path.relative(ROOT, outfile), args: process.argv.slice(2), env, node }).code;
}

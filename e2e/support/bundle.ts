import { cpSync, writeFileSync } from 'node:fs';
import path from 'node:path';

import { build, type BuildOptions } from 'esbuild';

import { ROOT } from './paths';

const PAGE = '<!doctype html><link rel="icon" href="data:,"><body><script type="module" src="page.js"></script>';

/** What the browser's databases run in; a page looks for it under /@powersync. */
const DATABASE_WORKER = path.join(ROOT, 'node_modules/@powersync/web/dist/worker');

const FOR_BROWSER = {
  bundle: true,
  jsx: 'automatic',
  resolveExtensions: ['.web.tsx', '.web.ts', '.web.js', '.tsx', '.ts', '.mjs', '.js'],
  loader: { '.woff2': 'dataurl' },
  alias: { 'react-native': 'react-native-web' },
  define: {
    'process.env.NODE_ENV': '"production"',
    'process.env.EXPO_OS': '"web"',
    'process.env': '{}',
    __DEV__: 'false',
    global: 'globalThis',
  },
} satisfies BuildOptions;

/** Makes a page of a folder's page.tsx, which uses parts of the app in a browser. */
export async function buildPage(folder: string, outdir: string): Promise<void> {
  await build({ ...FOR_BROWSER, entryPoints: [path.join(folder, 'page.tsx')], outdir, splitting: true, format: 'esm' });
  writeFileSync(path.join(outdir, 'index.html'), PAGE);
}

/** Such a page with all that a server needs to show it instead of the app. */
export async function buildSite(folder: string, webRoot: string): Promise<void> {
  await buildPage(folder, webRoot);
  cpSync(DATABASE_WORKER, path.join(webRoot, '@powersync'), { recursive: true });
}

/** A few lines that import from the app, as one script for `page.evaluate`. */
export async function buildScript(contents: string): Promise<string> {
  const { outputFiles } = await build({ ...FOR_BROWSER, stdin: { contents, resolveDir: ROOT }, write: false });
  return outputFiles[0]!.text;
}

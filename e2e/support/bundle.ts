import { writeFileSync } from 'node:fs';
import path from 'node:path';

import { build } from 'esbuild';

const PAGE = '<!doctype html><link rel="icon" href="data:,"><body><script type="module" src="page.js"></script>';

/** Makes a page of a folder's page.tsx, which uses parts of the app in a browser. */
export async function buildPage(folder: string, outdir: string): Promise<void> {
  await build({
    entryPoints: [path.join(folder, 'page.tsx')],
    outdir,
    bundle: true,
    splitting: true,
    format: 'esm',
    jsx: 'automatic',
    resolveExtensions: ['.web.tsx', '.web.ts', '.web.js', '.tsx', '.ts', '.mjs', '.js'],
    alias: { 'react-native': 'react-native-web' },
    define: {
      'process.env.NODE_ENV': '"production"',
      'process.env.EXPO_OS': '"web"',
      'process.env': '{}',
      __DEV__: 'false',
      global: 'globalThis',
    },
  });
  writeFileSync(path.join(outdir, 'index.html'), PAGE);
}

import path from 'node:path';

import { build } from 'esbuild';

const ROOT = path.join(__dirname, '../..');

/** What the browser's databases run in; a page looks for it under /@powersync. */
export const DATABASE_WORKER = path.join(ROOT, 'node_modules/@powersync/web/dist/worker');

export const PAGE =
  '<!doctype html><link rel="icon" href="data:,"><body><script type="module" src="/page.js"></script>';

/** The scripts of a page.tsx that uses parts of the app in a browser, by their address. */
export async function bundlePage(folder: string): Promise<Map<string, Uint8Array>> {
  const { outputFiles } = await build({
    entryPoints: [path.join(folder, 'page.tsx')],
    outdir: '/',
    write: false,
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
  return new Map(outputFiles.map((file) => [file.path, file.contents]));
}

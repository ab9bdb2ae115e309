import { createReadStream } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import path from 'node:path';

import { build } from 'esbuild';

const ROOT = path.join(__dirname, '../..');
const WORKER = path.join(ROOT, 'node_modules/@powersync/web/dist/worker');
const TYPES: Record<string, string> = { '.js': 'text/javascript', '.wasm': 'application/wasm' };

async function bundle(): Promise<Map<string, Uint8Array>> {
  const { outputFiles } = await build({
    entryPoints: [path.join(__dirname, 'page.tsx')],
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
      __DEV__: 'false',
      global: 'globalThis',
    },
  });
  return new Map(outputFiles.map((file) => [file.path, file.contents]));
}

/** Serves a page that holds the browser's files of the platform layer, and nothing else of the app. */
export async function startSite(): Promise<{ url: string; close(): void }> {
  const scripts = await bundle();
  const server = createServer((request, response) => {
    const { pathname } = new URL(request.url ?? '/', 'http://localhost');
    response.setHeader('Content-Type', TYPES[path.extname(pathname)] ?? 'text/html');
    if (pathname.startsWith('/@powersync/')) {
      createReadStream(path.join(WORKER, pathname.slice('/@powersync/'.length))).pipe(response);
    } else {
      response.end(scripts.get(pathname) ?? '<!doctype html><script type="module" src="/page.js"></script><body>');
    }
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  return {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    close: () => server.close(),
  };
}

import { createReadStream } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import path from 'node:path';

import { bundlePage, DATABASE_WORKER, PAGE } from '../support/bundle';

const TYPES: Record<string, string> = { '.js': 'text/javascript', '.wasm': 'application/wasm' };

/** Serves a page that holds the browser's files of the platform layer, and nothing else of the app. */
export async function startSite(): Promise<{ url: string; close(): void }> {
  const scripts = await bundlePage(__dirname);
  const server = createServer((request, response) => {
    const { pathname } = new URL(request.url ?? '/', 'http://localhost');
    response.setHeader('Content-Type', TYPES[path.extname(pathname)] ?? 'text/html');
    if (pathname.startsWith('/@powersync/')) {
      createReadStream(path.join(DATABASE_WORKER, pathname.slice('/@powersync/'.length))).pipe(response);
    } else {
      response.end(scripts.get(pathname) ?? PAGE);
    }
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  return {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    close: () => server.close(),
  };
}

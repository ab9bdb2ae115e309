import { mkdtempSync, mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { request } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

import { startServer, type StandIn } from '../index';

const folder = mkdtempSync(join(tmpdir(), 'web-'));
const webRoot = join(folder, 'dist');
const SCRIPT = 'entry-0123456789abcdef0123456789abcdef.js';

let server: StandIn;
beforeAll(async () => {
  mkdirSync(webRoot);
  writeFileSync(join(folder, 'rahasia.txt'), 'rahasia');
  writeFileSync(join(webRoot, 'index.html'), '<title>Dorirur</title>');
  writeFileSync(join(webRoot, 'sw.js'), 'self');
  writeFileSync(join(webRoot, 'mesin.wasm'), 'wasm');
  writeFileSync(join(webRoot, SCRIPT), 'let a = 1;'.repeat(100));
  server = await startServer({ webRoot });
});
afterAll(async () => {
  await server.close();
  rmSync(folder, { recursive: true });
});

test.each([
  ['/', 'text/html; charset=utf-8', 'no-cache'],
  ['/gardu/LWK.001?tab=2', 'text/html; charset=utf-8', 'no-cache'],
  ['/sw.js', 'text/javascript; charset=utf-8', 'no-cache'],
  ['/mesin.wasm', 'application/wasm', 'no-cache'],
  [`/${SCRIPT}`, 'text/javascript; charset=utf-8', 'public, max-age=31536000, immutable'],
])('serves %s as %s, cached with %s', async (path, type, caching) => {
  const response = await fetch(server.url + path);
  const { status, headers } = response;
  await response.text();
  expect([status, headers.get('content-type'), headers.get('cache-control')]).toEqual([200, type, caching]);
});

test('answers only reads with a page', async () => {
  expect((await fetch(`${server.url}/gardu`, { method: 'POST' })).status).toBe(404);
});

test.each(['br', 'gzip', 'identity'])('sends %s to who asks for it', async (encoding) => {
  const response = await fetch(`${server.url}/${SCRIPT}`, { headers: { 'accept-encoding': encoding } });
  expect(response.headers.get('content-encoding') ?? 'identity').toBe(encoding);
  expect(await response.text()).toBe('let a = 1;'.repeat(100));
});

test.each(['/hilang.js', '/api/hilang', '/../rahasia.txt', '/%2e%2e%2frahasia.txt', '/..%5crahasia.txt', '/%00.js'])(
  'has nothing at %s',
  async (path) => {
    // `fetch` would normalise the address before sending it.
    const status = await new Promise((resolve) => {
      request(`${server.url}/`, { path }, (response) => resolve(response.resume().statusCode)).end();
    });
    expect(status).toBe(404);
  },
);

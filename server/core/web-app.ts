import { readFile, stat } from 'node:fs/promises';
import { extname, join, resolve, sep } from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';

import { type Incoming } from './incoming';
import { json, Refusal, Reply } from './reply';

const TYPES: Record<string, string> = {
  '.css': 'text/css; charset=utf-8',
  '.html': 'text/html; charset=utf-8',
  '.ico': 'image/x-icon',
  '.jpg': 'image/jpeg',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.map': 'application/json; charset=utf-8',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.ttf': 'font/ttf',
  '.txt': 'text/plain; charset=utf-8',
  '.wasm': 'application/wasm',
  '.webmanifest': 'application/manifest+json',
  '.webp': 'image/webp',
  '.woff2': 'font/woff2',
};
const ALREADY_COMPRESSED = ['.jpg', '.onnx', '.png', '.webp', '.woff2'];

/** Expo puts a hash of the content into the names of what it bundles. */
const HASHED_NAME = /[-.][0-9a-f]{32}(@\dx)?\.\w+$/;

const COMPRESS = {
  // The default quality takes seconds for a bundle. This one takes a tenth of a second, and is only a little larger.
  br: (bytes: Buffer) => promisify(brotliCompress)(bytes, { params: { [constants.BROTLI_PARAM_QUALITY]: 5 } }),
  gzip: promisify(gzip),
};
type Encoding = keyof typeof COMPRESS;

/** All servers of one process share it, since the tour starts dozens of them on the same build. */
const compressed = new Map<string, Promise<Buffer>>();

export type WebApp = (incoming: Incoming) => Promise<Reply>;

/** Serves the files of a browser build. Every other address gets the app's page, whose router takes over. */
export function createWebApp(folder: string): WebApp {
  const root = resolve(folder);

  return async ({ path, headers: { 'accept-encoding': accepted } }) => {
    const file = await findFile(root, decodeURIComponent(path));
    if (!file) return json(404, new Refusal(404, `Berkas ${path} tidak ada`).body);

    const extension = extname(file.name);
    const headers: Record<string, string> = {
      'content-type': TYPES[extension] ?? 'application/octet-stream',
      'cache-control': HASHED_NAME.test(file.name) ? 'public, max-age=31536000, immutable' : 'no-cache',
    };
    const encoding = (['br', 'gzip'] as const).find((name) => accepted?.includes(name));
    if (!encoding || ALREADY_COMPRESSED.includes(extension)) return new Reply(200, headers, await readFile(file.name));

    const key = `${encoding} ${file.changedAt} ${file.name}`;
    const body = compressed.get(key) ?? compress(file.name, encoding);
    compressed.set(key, body);
    return new Reply(200, { ...headers, 'content-encoding': encoding, vary: 'accept-encoding' }, await body);
  };
}

async function compress(name: string, encoding: Encoding): Promise<Buffer> {
  return COMPRESS[encoding](await readFile(name));
}

async function findFile(root: string, path: string): Promise<{ name: string; changedAt: number } | null> {
  const name = join(root, path);
  if (name !== root + sep && !name.startsWith(root + sep)) return null;
  const found = await stat(name).catch(() => null);
  if (found?.isFile()) return { name, changedAt: found.mtimeMs };
  return extname(path) in TYPES ? null : findFile(root, '/index.html');
}

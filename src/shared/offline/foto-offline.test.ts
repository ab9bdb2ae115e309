/*
 * Runs the photo store against an HTTP server of the test's own and real files, so that a photo
 * takes its whole way from request to folder. Both configured hosts point at that server, and a
 * test that wants another answer replaces its `reply`. Folder, noted requests and answer are set
 * back before each test, since a photo left over would be returned without a request.
 */
import { readdirSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

import { env } from '@/config/env';
import { files } from '@/platform/files';
import { prefetchImage } from '@/platform/image';
import { SECURE_KEYS, secureStore } from '@/shared/secure/storage';
import { TestServer } from '@/testing/http-server';

import {
  downloadToCache,
  hasLocalFoto,
  offlineFotoPath,
  offlineFotoUri,
  offlineFotoUriDariCacheGambar,
  readOfflineFotoDataUrl,
  readOfflineFotoFromImageCache,
} from './foto-offline';

const FOLDER = `${files.documents}offline-foto/`;
/**
 * Six bytes that pass as the beginning of a picture; in base64 they become R0lG and ODlh, without
 * padding.
 */
const FOTO = 'GIF89a';
const server = new TestServer();

beforeAll(async () => {
  await server.open();
  jest.replaceProperty(env, 'apiUrl', server.url);
  jest.replaceProperty(env, 'cdnUrl', `${server.url}/cdn`);
  await secureStore.set(SECURE_KEYS.authToken, 'token-a');
});
beforeEach(async () => {
  server.received.length = 0;
  server.reply = (response) => response.end(FOTO);
  await files.remove(FOLDER);
});
afterAll(() => server.close());

// The name is two hashes of 8 hex digits each, the second begun from another seed. Whole names are
// expected here because a changed hash would no longer find photos already on a phone.
test.each([
  ['abc', '1a47e90b89af2a6c.jpg'],
  ['', '811c9dc5cbf29ce4.jpg'],
])('the photo of %j is kept as %s', (url, name) => {
  expect(offlineFotoPath(url)).toBe(FOLDER + name);
});

test('a photo is one file, whichever of the two hosts it came from', () => {
  const onCdn = offlineFotoPath(`${env.cdnUrl}/foto/a.jpg`);
  expect(offlineFotoPath(`${env.apiUrl}/foto/a.jpg`)).toBe(onCdn);
  expect(offlineFotoPath(`${env.apiUrl}/foto/a.jpg?w=200`)).not.toBe(onCdn);
});

test('a photo is downloaded once, with the token', async () => {
  const url = `${server.url}/foto/a.jpg`;
  expect(await offlineFotoUri(url)).toBeNull();
  const uri = await downloadToCache(url);
  expect([await downloadToCache(url), await offlineFotoUri(url)]).toEqual([uri, uri]);
  // One entry for two calls, as the second found the file. The request goes to the address as
  // given; only the file name comes from its canonical form.
  expect(server.received.map(({ path, headers }) => [path, headers.authorization])).toEqual([
    ['/foto/a.jpg', 'Bearer token-a'],
  ]);
  expect(await readOfflineFotoDataUrl(url)).toBe('data:image/jpeg;base64,R0lGODlh');
});

test('the token stays away from other hosts', async () => {
  // The same server under another host name, so that name alone decides whether the token is sent.
  await downloadToCache(`${server.url.replace('127.0.0.1', 'localhost')}/foto/a.jpg`);
  expect(server.last.headers.authorization).toBeUndefined();
});

test.each<[string, TestServer['reply'], RegExp]>([
  ['a Wi-Fi network answers with its login page', (response) => response.end('<!doctype html>'), /bukan gambar/],
  ['the server has none', (response) => response.writeHead(404).end('tidak ada'), /^unduh foto gagal \(404\)$/],
  [
    'the connection breaks in the middle',
    (response) => {
      response.writeHead(200, { 'Content-Length': 1000 });
      // Cutting in the callback lets 8 of the promised 1000 bytes go out first.
      response.write('setengah', () => response.destroy());
    },
    /./,
  ],
  [
    'the connection breaks in the middle of an answer of unknown length',
    (response) => void response.write('setengah', () => response.destroy()),
    /./,
  ],
])('nothing is left of a photo when %s', async (_name, reply, reason) => {
  server.reply = reply;
  const url = `${server.url}/foto/a.jpg`;
  await expect(downloadToCache(url)).rejects.toThrow(reason);
  expect(await hasLocalFoto(url)).toBe(false);
  // Lists the folder itself, because `hasLocalFoto` wouldn't notice a leftover `.unduh` file.
  expect(readdirSync(fileURLToPath(FOLDER))).toEqual([]);
});

test('an empty file counts as missing', async () => {
  const url = `${server.url}/foto/a.jpg`;
  await files.writeText(offlineFotoPath(url), '');
  expect([await hasLocalFoto(url), await offlineFotoUri(url)]).toEqual([false, null]);
  expect(await files.readText(await downloadToCache(url))).toBe(FOTO);
});

test('a photo that a screen has shown is taken over from there', async () => {
  const url = `${env.apiUrl}/foto/a.jpg`;
  expect([await offlineFotoUriDariCacheGambar(url), await readOfflineFotoFromImageCache(url)]).toEqual([null, null]);
  // Shown from the photo host but asked for by the server's address: the lookup misses that one,
  // then finds the canonical one.
  await prefetchImage(`${env.cdnUrl}/foto/a.jpg`);
  expect(await readOfflineFotoFromImageCache(url)).toBe('data:image/jpeg;base64,R0lGODlh');
  expect(await offlineFotoUriDariCacheGambar(url)).toBe(offlineFotoPath(url));
  expect(await files.readText(offlineFotoPath(url))).toBe(FOTO);
});

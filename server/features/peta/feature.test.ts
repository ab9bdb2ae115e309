import { unzipSync } from 'fflate';

import { kontras } from '@/shared/ui/kontras';

import { startServer, type StandIn } from '../../index';
import { signIn } from '../../testing/client';
import { CORAK } from './corak';
import { tempatDari, tinggiTanah } from './medan';

let server: StandIn;
beforeAll(async () => {
  server = await startServer({ data: 'demo' });
});
afterAll(() => server.close());

const load = async (path: string, headers?: Record<string, string>) => {
  const response = await fetch(new URL(path, server.url), { headers });
  return { status: response.status, bytes: Buffer.from(await response.arrayBuffer()) };
};

test.each([
  '/15/27558/16464.png',
  '/ArcGIS/rest/services/World_Imagery/MapServer/tile/15/16464/27558',
  '/ArcGIS/rest/services/Canvas/World_Dark_Gray_Reference/MapServer/tile/15/16464/27558',
])('draws the tile %s', async (path) => {
  const { status, bytes } = await load(path);
  expect([status, bytes.toString('latin1', 1, 4), bytes.readUInt32BE(16)]).toEqual([200, 'PNG', 256]);
});

test.each(Object.entries(CORAK))('the roads of "%s" stand out from every ground', (_, corak) => {
  const grounds = [corak.tanah, corak.hutan, corak.permukiman.slice(0, 7)];
  const contrasts = [corak.kecil, corak.utama, corak.poros].flatMap((road) =>
    grounds.map((ground) => Math.max(kontras(road, ground), kontras(ground, road))),
  );
  expect(Math.min(...contrasts)).toBeGreaterThanOrEqual(3);
});

test('draws land under every substation', () => {
  const diLaut = [...server.state.gardu.values()].filter(
    ({ latitude, longitude }) => tinggiTanah(tempatDari([latitude!, longitude!]), 15) <= 0,
  );
  expect(diLaut).toEqual([]);
});

test('has no tiles beyond the edge of the map', async () => {
  expect((await load('/1/2/0.png')).status).toBe(404);
});

test('offers each unit an offline map, which a new version replaces', async () => {
  const send = await signIn(server, 'fajar');
  const ask = async () => {
    const { body } = await send('GET /api/offline-map/active');
    return (body as { active: Record<'url' | 'contentHash' | 'ulp', string> & { sizeBytes: number } }).active;
  };
  const first = await ask();
  const [token] = server.state.sessions.keys();
  const { bytes } = await load(first.url, { authorization: `Bearer ${token}` });
  expect([first.ulp, first.sizeBytes]).toEqual(['Lawaro Kota', bytes.length]);
  expect(Object.keys(unzipSync(bytes))).toContain('15/27558/16472.png');
  expect((await load(first.url)).status).toBe(401);

  server.state.petaOffline!.versi = 2;
  expect((await ask()).contentHash).not.toBe(first.contentHash);
  server.state.petaOffline = null;
  expect(await ask()).toBeNull();
});

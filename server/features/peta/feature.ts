import { readFile } from 'node:fs/promises';

import { type Feature } from '../../core/feature';
import { Refusal, Reply } from '../../core/reply';
import { openRoute } from '../../core/router';
import { bundelPeta } from './bundel';
import { type AlamatTile, gambarNama, gambarTile } from './gambar';

const SEBULAN = 'public, max-age=2592000, immutable';
const berkas = (type: string, bytes: Buffer) =>
  new Reply(200, { 'content-type': type, 'cache-control': SEBULAN }, bytes);

function tile(bagian: readonly (string | undefined)[], gambarkan: (alamat: AlamatTile) => Buffer): Reply {
  const [z, x, y] = bagian.map(Number) as AlamatTile;
  if (!(Math.max(x, y) < 2 ** z)) throw new Refusal(404, 'Tile tidak ada');
  return berkas('image/png', gambarkan([z, x, y]));
}

/** As a service of that name: its addresses have the row before the column. */
function layanan(nama: string, gambarkan: (alamat: AlamatTile) => Buffer) {
  const alamat = `GET /ArcGIS/rest/services/${nama}/MapServer/tile/:z/:y/:x` as const;
  return openRoute(alamat, { headers: [] }, ({ params: { z, x, y } }) => tile([z, x, y], gambarkan));
}

/** The letters belong to the browser app's files. Of those that it hasn't, the answer is that there are none. */
const huruf = openRoute(
  'GET /vendor/glyphs/Open%20Sans%20Semibold/\\d+-\\d+.pbf',
  { headers: [] },
  async ({ incoming }) =>
    berkas(
      'application/x-protobuf',
      await readFile(`public${decodeURIComponent(incoming.path)}`).catch(() => Buffer.alloc(0)),
    ),
);

/** What stands for the tile servers, drawn in code under their paths. */
export const peta: Feature = [
  // Only digits: the app's own pages and pictures lie beside it.
  openRoute('GET /\\d+/\\d+/\\d+\\.png', { headers: [] }, ({ incoming }) =>
    tile(incoming.path.match(/\d+/g)!, (alamat) => gambarTile(alamat, 'jalan')),
  ),
  layanan('World_Imagery', (alamat) => gambarTile(alamat, 'satelit')),
  layanan('Reference/World_Boundaries_and_Places', (alamat) => gambarNama(alamat, { teks: 'ffffff', tepi: '2b3036' })),
  layanan('Canvas/World_Light_Gray_Base', (alamat) => gambarTile(alamat, 'terang')),
  layanan('Canvas/World_Light_Gray_Reference', (alamat) => gambarNama(alamat, { teks: '5f5f5d', tepi: 'ffffff' })),
  layanan('Canvas/World_Dark_Gray_Base', (alamat) => gambarTile(alamat, 'gelap')),
  layanan('Canvas/World_Dark_Gray_Reference', (alamat) => gambarNama(alamat, { teks: 'd0d1d5', tepi: '22252a' })),
  huruf,
  ...bundelPeta,
];

import { type Feature } from '../../core/feature';
import { Refusal, Reply } from '../../core/reply';
import { openRoute } from '../../core/router';
import { bundelPeta } from './bundel';
import { gambarNama, gambarTile } from './gambar';
import { type AlamatTile } from './tanah';

const TILE_SEBULAN = { 'content-type': 'image/png', 'cache-control': 'public, max-age=2592000, immutable' };

async function tile(bagian: readonly (string | undefined)[], gambarkan: (alamat: AlamatTile) => Promise<Buffer>) {
  const [z, x, y] = bagian.map(Number) as AlamatTile;
  if (!(Math.max(x, y) < 2 ** z)) throw new Refusal(404, 'Tile tidak ada');
  return new Reply(200, TILE_SEBULAN, await gambarkan([z, x, y]));
}

/** A tile service under the provider's own path, in which the row comes before the column. */
function layanan(nama: string, gambarkan: (alamat: AlamatTile) => Promise<Buffer>) {
  const alamat = `GET /ArcGIS/rest/services/${nama}/MapServer/tile/:z/:y/:x` as const;
  return openRoute(alamat, { headers: [] }, ({ params: { z, x, y } }) => tile([z, x, y], gambarkan));
}

/** Stands in for the tile servers, with drawn tiles under their paths. */
export const peta: Feature = [
  // Matches digits only, because the browser app's pages and pictures are served from the same root.
  openRoute('GET /\\d+/\\d+/\\d+\\.png', { headers: [] }, ({ incoming }) =>
    tile(incoming.path.match(/\d+/g)!, (alamat) => gambarTile(alamat, 'jalan')),
  ),
  layanan('World_Imagery', (alamat) => gambarTile(alamat, 'satelit')),
  layanan('Reference/World_Boundaries_and_Places', (alamat) =>
    gambarNama(alamat, { warna: '#ffffff', tepi: '#2b3036' }),
  ),
  layanan('Canvas/World_Light_Gray_Base', (alamat) => gambarTile(alamat, 'terang')),
  layanan('Canvas/World_Light_Gray_Reference', (alamat) => gambarNama(alamat, { warna: '#5f5f5d', tepi: '#ffffff' })),
  layanan('Canvas/World_Dark_Gray_Base', (alamat) => gambarTile(alamat, 'gelap')),
  layanan('Canvas/World_Dark_Gray_Reference', (alamat) => gambarNama(alamat, { warna: '#d0d1d5', tepi: '#22252a' })),
  ...bundelPeta,
];

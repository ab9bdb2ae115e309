import * as v from 'valibot';
import { Reply } from '../core/reply';
import { route } from '../core/router';
import { gambarFoto } from '../data/gambar';

const LEBAR_ASLI = 1600;
/** Of a drawn picture; all of them look much alike while they load. */
const BLURHASH = 'LnHp9fxvogR%.TfSkCWBIAofaxay';

/** The wanted width. The app also sends "v", which only tells the versions of a photo apart. */
export const fotoQuery = v.object({
  w: v.optional(v.pipe(v.string(), v.toNumber(), v.minValue(1)), String(LEBAR_ASLI)),
});

/** Views and downloads of photos send the session's token, and no other of the app's headers. */
export const foto = [
  route('GET /foto/:laporan/:berkas', { headers: [], query: fotoQuery }, ({ incoming, query }) =>
    kirimFoto(incoming.path, query.w),
  ),

  route('POST /api/foto-meta/batch', { headers: [], body: v.object({ urls: v.array(v.string()) }) }, ({ body }) =>
    Object.fromEntries(body.urls.map((url) => [url, { blurhash: BLURHASH }])),
  ),
];

/** The photo that a record holds as "/foto/ROW-LWK-0042/sebelum-1.png". */
export function kirimFoto(alamat: string, lebar: number): Reply {
  const teks = alamat.replace(/^\/foto\/|\.png$/g, '').split('/');
  const headers = { 'content-type': 'image/png', 'cache-control': 'private, max-age=31536000, immutable' };
  return new Reply(200, headers, gambarFoto(teks, Math.min(Math.round(lebar), LEBAR_ASLI)));
}

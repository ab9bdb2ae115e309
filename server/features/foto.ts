import * as v from 'valibot';
import { Reply } from '../core/reply';
import { route } from '../core/router';
import { gambarFoto } from '../data/gambar';
import { type State } from '../data/state';

const LEBAR_ASLI = 1600;
/** Of a drawn picture; all of them look much alike while they load. */
const BLURHASH = 'LnHp9fxvogR%.TfSkCWBIAofaxay';

/** The wanted width. The app also sends "v", which only tells the versions of a photo apart. */
export const fotoQuery = v.object({
  w: v.optional(v.pipe(v.string(), v.toNumber(), v.minValue(1)), String(LEBAR_ASLI)),
});

/** Views and downloads of photos send the session's token, and no other of the app's headers. */
export const foto = [
  route('GET /foto/:laporan/:berkas', { headers: [], query: fotoQuery }, ({ state, incoming, query }) =>
    kirimFoto(state, incoming.path, query.w),
  ),

  route('POST /api/foto-meta/batch', { headers: [], body: v.object({ urls: v.array(v.string()) }) }, ({ body }) =>
    Object.fromEntries(body.urls.map((url) => [url, { blurhash: BLURHASH }])),
  ),
];

/**
 * The photo that a record holds as "/foto/ROW-LWK-0042/sebelum-1.png". In place of the report's number, one that came from a
 * phone has its hash.
 */
export function kirimFoto({ foto }: State, alamat: string, lebar: number): Reply {
  const headers = { 'cache-control': 'private, max-age=31536000, immutable' };
  const teks = alamat.replace(/^\/foto\/|\.\w+$/g, '').split('/');
  const unggahan = foto.get(teks[0] ?? '');
  if (unggahan) return new Reply(200, { ...headers, 'content-type': unggahan.type }, unggahan.bytes);
  const gambar = gambarFoto(teks, Math.min(Math.round(lebar), LEBAR_ASLI));
  return new Reply(200, { ...headers, 'content-type': 'image/png' }, gambar);
}

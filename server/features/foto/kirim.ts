import * as v from 'valibot';

import { Reply } from '../../core/reply';
import { type State } from '../../core/state';
import { gambarFoto } from './gambar';

const LEBAR_ASLI = 1600;

/** The wanted width. The app also sends "v", which only tells the versions of a photo apart. */
export const fotoQuery = v.object({
  w: v.optional(v.pipe(v.string(), v.toNumber(), v.minValue(1)), String(LEBAR_ASLI)),
});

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

import * as v from 'valibot';

import { found } from '../../core/checks';
import { Reply } from '../../core/reply';
import { type State } from '../../core/state';
import { blurhash } from '../../gambar/blurhash';
import { type Kuas } from '../../gambar/kuas';
import { buatSimpanan, lukis, sekaliSaja, type Ukuran } from '../../gambar/lukis';
import { denganGambar } from '../../gambar/skia';
import { bacaAdegan } from './demo/adegan';

/** The wanted width. The app also sends "v", which only tells the versions of a photo apart. */
export const fotoQuery = v.object({ w: v.optional(v.pipe(v.string(), v.toNumber(), v.minValue(1))) });

const LEBAR_BLURHASH = 24;

const simpananFoto = buatSimpanan<Promise<Buffer>>(1500);
const simpananBlurhash = buatSimpanan<Promise<string>>(5000);

/** A photo in its full size, which can be drawn at any width. */
interface Sumber extends Ukuran {
  kunci: string;
  gambar: (kuas: Kuas, lebar: number) => void;
}

/** A photo from a phone has its hash in its address: "/foto/<hash>/sebelum.jpg". */
const hashDalam = (alamat: string) => alamat.split('/')[2] ?? '';

/** Gives undefined when the address names neither a demo photo nor an upload that is a picture. */
async function denganSumber<T>({ foto }: State, alamat: string, kerja: (sumber: Sumber) => Promise<T | undefined>) {
  const unggahan = foto.get(hashDalam(alamat));
  if (!unggahan) {
    const adegan = bacaAdegan(alamat);
    return adegan && kerja(adegan);
  }
  return denganGambar(unggahan.bytes, (image) => {
    const [lebar, tinggi] = [image.width(), image.height()];
    const gambar = (kuas: Kuas, ke: number) => kuas.gambar(image, [0, 0, ke, (tinggi * ke) / lebar]);
    return kerja({ kunci: hashDalam(alamat), lebar, tinggi, gambar });
  });
}

function perkecil(asli: Ukuran, diminta: number): Ukuran {
  const lebar = Math.round(Math.min(diminta, asli.lebar));
  return { lebar, tinggi: Math.max(1, Math.floor((asli.tinggi * lebar) / asli.lebar)) };
}

/** The photo at a stored address, made narrower when a width is given. It is never enlarged. */
export async function kirimFoto(state: State, alamat: string, lebar = Infinity): Promise<Reply> {
  const unggahan = state.foto.get(hashDalam(alamat));
  const dibuat = await denganSumber(state, alamat, async (sumber) => {
    if (unggahan && lebar >= sumber.lebar) return undefined;
    const ukuran = perkecil(sumber, lebar);
    const buat = () => lukis(ukuran, 'JPEG', (kuas) => sumber.gambar(kuas, ukuran.lebar));
    const kunci = `${sumber.kunci} ${ukuran.lebar}`;
    return simpananFoto(kunci, unggahan ? buat : () => sekaliSaja(kunci, buat));
  });
  const { type, bytes } = dibuat ? { type: 'image/jpeg', bytes: dibuat } : found(unggahan, 'Foto');
  // Without `vary`, a browser would go on showing its stored photos after the sign-out.
  const caching = { 'cache-control': 'private, max-age=31536000, immutable', vary: 'authorization' };
  return new Reply(200, { 'content-type': type, ...caching }, bytes);
}

/** Undefined for a photo that the server does not have. */
export function blurhashFoto(state: State, alamat: string): Promise<string | undefined> {
  return denganSumber(state, alamat, (sumber) =>
    simpananBlurhash(sumber.kunci, async () => {
      const ukuran = perkecil(sumber, LEBAR_BLURHASH);
      return blurhash(await lukis(ukuran, 'RGBA', (kuas) => sumber.gambar(kuas, ukuran.lebar)), ukuran);
    }),
  );
}

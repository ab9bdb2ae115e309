import { setImmediate } from 'node:timers/promises';

import * as v from 'valibot';

import { type Feature } from '../../core/feature';
import { route } from '../../core/router';
import { lazyRecord, records } from '../../core/state';
import { type BarisLaporan } from '../laporan/laporan';
import { alamatTersimpan } from './alamat';
import { cariJenis, JENIS_BERFOTO } from './jenis';
import { blurhashFoto, fotoQuery, kirimFoto } from './kirim';
import { fotoUji } from './uji';
import { photos } from './unggah';

declare module '../../core/state' {
  interface State {
    /** Photos from phones, by their hash. */
    foto: Map<string, { type: string; bytes: Buffer }>;
    /** The other records that hold photos, by kind, then by id. A feature gives its own map through `jenisBerfoto`. */
    berfoto: Record<(typeof JENIS_BERFOTO)[number], Map<string, BarisLaporan>>;
  }
}

const metaSchema = v.object({ urls: v.array(v.string()) });
const ocrSchema = v.object({ imageBase64: v.pipe(v.string(), v.regex(/^[\w+/]+=*$/, 'harus Base64 tanpa awalan')) });

export const foto: Feature = [
  records('foto', () => new Map()),
  records('berfoto', ({ state, additions }) =>
    lazyRecord(JENIS_BERFOTO, (nama) => cariJenis({ additions }, nama)?.rekaman(state) ?? new Map()),
  ),
  ...photos,
  ...fotoUji,

  // Views and downloads of photos send the session's token, and none of the app's other headers.
  route('GET /foto/:pemilik/:berkas', { headers: [], query: fotoQuery }, ({ state, incoming, query }) =>
    kirimFoto(state, incoming.path, query.w),
  ),

  route('POST /api/foto-meta/batch', { headers: [], body: metaSchema }, async ({ state, body }) => {
    const meta = new Map<string, { blurhash: string }>();
    for (const url of body.urls) {
      const blurhash = await blurhashFoto(state, alamatTersimpan(url));
      if (blurhash) meta.set(url, { blurhash });
      await setImmediate(); // Lets other requests be answered between two pictures.
    }
    return Object.fromEntries(meta);
  }),

  // The stand-in has no text recognition, so it answers as the real one does for a photo without writing.
  route('POST /api/ocr/coordinate-cloud', { body: ocrSchema }, () => ({ text: '', elapsedMs: 0 })),
];

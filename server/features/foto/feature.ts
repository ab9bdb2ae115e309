import * as v from 'valibot';

import { type Feature } from '../../core/feature';
import { route } from '../../core/router';
import { records } from '../../core/state';
import { type BarisLaporan } from '../laporan/laporan';
import { fotoQuery, kirimFoto } from './kirim';
import { photos } from './unggah';

declare module '../../core/state' {
  interface State {
    /** Photos from phones, by their hash. */
    foto: Map<string, { type: string; bytes: Buffer }>;
    /** The other records that hold photos, by the photo server's name, then by id. A feature puts its own map here. */
    berfoto: Record<
      'temuan' | 'inspeksi_rutin_hasil' | 'gangguan_penyulang' | 'inspeksi_gardu',
      Map<string, BarisLaporan>
    >;
  }
}

/** Of a drawn picture; all of them look much alike while they load. */
const BLURHASH = 'LnHp9fxvogR%.TfSkCWBIAofaxay';

/** Views and downloads of photos send the session's token, and no other of the app's headers. */
export const foto: Feature = [
  records('foto', () => new Map()),
  records('berfoto', ({ state }) => ({
    temuan: state.temuan,
    inspeksi_rutin_hasil: new Map(),
    gangguan_penyulang: new Map(),
    inspeksi_gardu: new Map(),
  })),
  ...photos,

  route('GET /foto/:laporan/:berkas', { headers: [], query: fotoQuery }, ({ state, incoming, query }) =>
    kirimFoto(state, incoming.path, query.w),
  ),

  route('POST /api/foto-meta/batch', { headers: [], body: v.object({ urls: v.array(v.string()) }) }, ({ body }) =>
    Object.fromEntries(body.urls.map((url) => [url, { blurhash: BLURHASH }])),
  ),
];

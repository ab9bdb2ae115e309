import * as v from 'valibot';

import { kunciUnit } from '../../accounts/lingkup';
import { found } from '../../core/checks';
import { type Feature } from '../../core/feature';
import { page, pageQuery } from '../../core/page';
import { route } from '../../core/router';
import { byId, records } from '../../core/state';
import { buatGardu, type Gardu } from './gardu';
import { buatRiwayatGardu, type RiwayatGardu } from './riwayat';

declare module '../../core/state' {
  interface State {
    gardu: Map<string, Gardu>;
    riwayatGardu: Map<string, RiwayatGardu>;
  }
}

const listQuery = v.object({
  ulp: v.optional(v.string(), ''),
  up3: v.optional(v.string(), ''),
  search: v.optional(v.string(), ''),
  ...pageQuery(5000),
});

export const gardu: Feature = [
  records('gardu', ({ demo, state, jumlahGardu }) => byId(demo ? buatGardu(state.segmen, jumlahGardu) : [])),
  records('riwayatGardu', ({ demo, state }) =>
    byId(demo ? buatRiwayatGardu([...state.gardu.values()], [...state.accounts.values()]) : []),
  ),

  route('GET /api/aset-gardu', { query: listQuery }, ({ state, query }) => {
    const { ulp, up3, search } = query;
    const wanted = search.trim().toLowerCase();
    const matching = [...state.gardu.values()].filter(
      ({ ulpKey, up3Key, ...teks }) =>
        (!ulp || ulpKey === kunciUnit(ulp)) &&
        (!up3 || up3Key === kunciUnit(up3)) &&
        [teks.kodeGardu, teks.alamat, teks.penyulang].some((isi) => isi?.toLowerCase().includes(wanted)),
    );
    return page('gardu', matching, query);
  }),

  route('GET /api/aset-gardu/by-kode/:kode', {}, ({ state, params }) => {
    const kode = params.kode.toUpperCase();
    const gardu = [...state.gardu.values()].find(({ kodeGardu }) => kodeGardu.toUpperCase() === kode);
    return found(gardu, 'Gardu');
  }),

  route('GET /api/aset-gardu/:id', {}, ({ state, params }) => found(state.gardu.get(params.id), 'Gardu')),
];

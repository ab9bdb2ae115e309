/*
 * Keeps the substation register and its history in the state, makes substations searchable, and
 * answers reads of lists, single rows, history, health index and photos. None of these routes
 * changes the two maps. The routes below a substation's id look the substation up first, so an
 * unknown id ends as a 404 and not as an empty answer. Past photos come from the history entries,
 * present ones from the register row.
 */
import * as v from 'valibot';

import { kunciUnit } from '../../accounts/lingkup';
import { found } from '../../core/checks';
import { type Feature } from '../../core/feature';
import { page, pageQuery } from '../../core/page';
import { route } from '../../core/router';
import { byId, records, type State } from '../../core/state';
import { jenisCari } from '../cari/jenis';
import { fotoQuery, kirimFoto } from '../foto/kirim';
import { terbaruDulu } from '../laporan/baca';
import { buatGardu, type Gardu } from './gardu';
import { healthIndex } from './health-index';
import { buatRiwayatGardu, jawabanRiwayat, type RiwayatGardu } from './riwayat';

declare module '../../core/state' {
  interface State {
    gardu: Map<string, Gardu>;
    riwayatGardu: Map<string, RiwayatGardu>;
  }
}

/**
 * The argument of pageQuery is the largest limit: 10000 passes, 10001 is refused.
 */
const listQuery = v.object({
  ulp: v.optional(v.string(), ''),
  up3: v.optional(v.string(), ''),
  search: v.optional(v.string(), ''),
  ...pageQuery(10_000),
});

/** "v" is the time of a history entry for a photo as it was then; any other value means the present one. */
const fotoGarduQuery = v.object({ ...fotoQuery.entries, v: v.optional(v.string()) });

/** The replica writes times in another way than the history's own path. */
const isSaatSama = (a: string, b: string) => Date.parse(a) === Date.parse(b);

/**
 * Turns a stored kind into its form in the photo path: Nameplate becomes nameplate.
 */
const slugJenis = (jenis: string) => jenis.toLowerCase().replace(' ', '_');

/** Newest first. */
const riwayatDari = (state: State, gardu: Gardu) =>
  [...state.riwayatGardu.values()]
    .filter(({ asetGarduId }) => asetGarduId === gardu.id)
    .sort((a, b) => terbaruDulu(a.createdAt, b.createdAt));

/**
 * The order of the records matters: the history is built from the substations and accounts, and
 * the substations from the segments, so each must already be in the state.
 */
export const gardu: Feature = [
  records('gardu', ({ demo, state, jumlahGardu, startedAt }) =>
    byId(demo ? buatGardu(state.segmen, jumlahGardu, startedAt) : []),
  ),
  records('riwayatGardu', ({ demo, state }) =>
    byId(demo ? buatRiwayatGardu([...state.gardu.values()], [...state.accounts.values()]) : []),
  ),

  jenisCari.add({
    jenis: 'gardu',
    label: 'Gardu',
    rekaman: (state) => state.gardu.values(),
    medan: ['kodeGardu', 'alamat', 'penyulang', 'ulp'],
  }),

  route('GET /api/aset-gardu', { query: listQuery }, ({ state, query }) => {
    const { ulp, up3, search } = query;
    const wanted = search.trim().toLowerCase();
    // Units must match exactly by their key, while the search may match any part of the code,
    // address or feeder. A null address is skipped. An empty search keeps every row, because each
    // code includes the empty text.
    const matching = [...state.gardu.values()].filter(
      ({ ulpKey, up3Key, ...teks }) =>
        (!ulp || ulpKey === kunciUnit(ulp)) &&
        (!up3 || up3Key === kunciUnit(up3)) &&
        [teks.kodeGardu, teks.alamat, teks.penyulang].some((isi) => isi?.toLowerCase().includes(wanted)),
    );
    // Gets all matches, not a slice, because the answer also tells their total.
    return page('gardu', matching, query);
  }),

  route('GET /api/aset-gardu/by-kode/:kode', {}, ({ state, params }) => {
    // Both sides are put in upper case, so lwk0001 finds LWK0001.
    const kode = params.kode.toUpperCase();
    const gardu = [...state.gardu.values()].find(({ kodeGardu }) => kodeGardu.toUpperCase() === kode);
    return found(gardu, 'Gardu');
  }),

  route('GET /api/aset-gardu/:id', {}, ({ state, params }) => found(state.gardu.get(params.id), 'Gardu')),

  route('GET /api/aset-gardu/:id/history', {}, ({ state, params }) => {
    // found runs before the history is read, which separates an unknown substation from one
    // without entries, whose count is 0.
    const history = riwayatDari(state, found(state.gardu.get(params.id), 'Gardu')).map(jawabanRiwayat);
    return { count: history.length, history };
  }),

  route('GET /api/aset-gardu/:id/health-index', {}, ({ state, params, now }) =>
    healthIndex(state, found(state.gardu.get(params.id), 'Gardu'), now()),
  ),

  route(
    'GET /api/aset-gardu/:id/foto/:jenis/:index',
    { headers: [], query: fotoGarduQuery },
    ({ state, params, query }) => {
      const satu = found(state.gardu.get(params.id), 'Gardu');
      // A text that is no time parses to NaN, which equals nothing, not even another NaN. Such a
      // value finds no entry and leads to the present photo.
      const dulu = query.v
        ? riwayatDari(state, satu).find(({ verifiedAt }) => isSaatSama(verifiedAt, query.v!))
        : undefined;
      // Once an entry matches, only its photos count. If it lacks the kind, the answer is a 404
      // and not the present photo, which would show another state of the substation.
      const eviden = (dulu ?? satu).eviden.find(({ jenis }) => slugJenis(jenis) === params.jenis);
      // An index that is no number or is past the end gives undefined, and so a 404 too.
      return kirimFoto(state, found(eviden?.fotoUrls[Number(params.index)], 'Foto'), query.w);
    },
  ),
];

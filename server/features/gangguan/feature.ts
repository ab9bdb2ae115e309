/*
 * Registers the outages with the rest of the server: their state, a to-do card, a search kind, a
 * photo kind, the read routes and the writes spread in at the end. Reads and writes work on the
 * same map of live objects, so a change by a mutation shows in the next answer. The role lists
 * only open a route; which outages a user gets is decided per outage by terlihat and bolehKelola.
 */
import * as v from 'valibot';

import { type Account } from '../../accounts/accounts';
import { checkRole } from '../../core/checks';
import { type Feature } from '../../core/feature';
import { dalamPeriode, dariSampai } from '../../core/periode';
import { Refusal } from '../../core/reply';
import { route } from '../../core/router';
import { byId, records, type State } from '../../core/state';
import { iso, tanggalWita } from '../../demo/waktu';
import { jenisCari } from '../cari/jenis';
import { jenisBerfoto } from '../foto/jenis';
import { kartuTindakan } from '../notifikasi/tindakan';
import { buatGangguan } from './demo';
import {
  bolehKelola,
  bukaGangguan,
  type Gangguan,
  KATEGORI,
  lengkap,
  PEMBACA as roles,
  PENCATAT,
  tanpaFoto,
  terlihat,
} from './gangguan';
import { tulisGangguan } from './tulis';

declare module '../../core/state' {
  interface State {
    gangguan: Map<string, Gangguan>;
    /** The last number that was given out. */
    nomorGangguan: number;
  }
}

/**
 * The role test comes first so that readers who cannot record skip the walk over all outages;
 * bolehKelola would give them 0 as well.
 */
function kartuEviden(state: State, user: Account) {
  const jumlah = PENCATAT.includes(user.role)
    ? [...state.gangguan.values()].filter(
        (satu) => satu.status === 'AKTIF' && tanpaFoto(satu) && bolehKelola(user, satu),
      ).length
    : 0;
  return {
    key: 'eviden_gangguan',
    judul: `${jumlah} gangguan belum punya eviden`,
    keterangan: 'Lengkapi foto penyebab dan tindak lanjutnya.',
    jumlah,
    deepLink: '/gangguan',
    rincian: [],
  };
}

/**
 * The counter starts from the size of the outage map, so that record must stand first. With 12
 * demo outages it starts at 12, and the next recorded one gets 13.
 */
export const gangguan: Feature = [
  records('gangguan', (seed) => byId(seed.demo ? buatGangguan(seed) : [])),
  records('nomorGangguan', ({ state }) => state.gangguan.size),
  kartuTindakan.add(kartuEviden),
  jenisCari.add({
    jenis: 'gangguan',
    label: 'Gangguan Penyulang',
    rekaman: (state) => state.gangguan.values(),
    pembaca: roles,
    medan: ['idLaporan', 'segmen', 'penyulang', 'ulp', 'rincianSebab'],
  }),
  jenisBerfoto.add({
    jenis: 'gangguan_penyulang',
    rekaman: ({ gangguan: semua }) => semua,
    pembaca: roles,
    // Returning means allowed, throwing means refused.
    periksa({ user }, rekaman) {
      // Its author's phone may have photos left from before he got another role.
      if (rekaman.createdBy === user.id || bolehKelola(user, rekaman as Gangguan)) return;
      throw new Refusal(403, 'Peran Anda tidak boleh melakukan ini');
    },
    // Only the first photo sets the time; later ones find it filled and leave it.
    terpasang(_, rekaman, saat) {
      (rekaman as Gangguan).evidenPertamaAt ??= iso(saat);
    },
  }),

  route('GET /api/gangguan', { roles, query: v.object(dariSampai) }, ({ state, user, query }) => {
    // The time is parsed once per outage and serves both the period filter and the order, newest
    // first.
    const rows = [...state.gangguan.values()]
      .map((satu) => ({ satu, saat: Date.parse(satu.waktuKejadian) }))
      .filter(({ satu, saat }) => dalamPeriode(tanggalWita(saat), query) && terlihat(user, satu))
      .sort((a, b) => b.saat - a.saat)
      .map(({ satu }) => lengkap(satu));
    return { rows, bolehCatat: PENCATAT.includes(user.role) };
  }),

  route(
    'GET /api/gangguan/kategori',
    { roles, query: v.object({ semua: v.optional(v.literal('1')) }) },
    ({ query }) => ({
      kategori: KATEGORI.filter(({ aktif }) => aktif || query.semua),
    }),
  ),

  // Its author's phone reads it before it sends a photo that was left from his former role.
  route('GET /api/gangguan/:id', {}, ({ params, ...call }) => {
    // An outage the user cannot see ends here as a 404, before roles matter. The route itself
    // names no roles, or the author could not pass.
    const satu = bukaGangguan(call, params.id);
    if (satu.createdBy !== call.user.id) checkRole(call.user, roles);
    return { gangguan: lengkap(satu), bolehKelola: bolehKelola(call.user, satu) };
  }),

  ...tulisGangguan,
];

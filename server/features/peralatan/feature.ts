import * as v from 'valibot';

import { dalamLingkup, kunciUnit } from '../../accounts/lingkup';
import { ROLES } from '../../accounts/roles';
import { found } from '../../core/checks';
import { type Context } from '../../core/context';
import { type Feature } from '../../core/feature';
import { hitungPer } from '../../core/kelompok';
import { page, pageQuery } from '../../core/page';
import { route } from '../../core/router';
import { byId, records } from '../../core/state';
import { jenisCari } from '../cari/jenis';
import { kodeTiang } from '../jaringan/baca';
import { periksaLingkup, type Pemanggil } from '../laporan/hak';
import { buatPeralatan, type Peralatan, posisiEfektif, URUTAN_JENIS } from './peralatan';

declare module '../../core/state' {
  interface State {
    peralatan: Map<string, Peralatan>;
  }
}

const roles = ROLES.filter((role) => role !== 'PEGAWAI');
const teks = v.optional(v.string(), '');
const saringan = { jenis: teks, ulp: teks, q: teks };
type Saringan = Record<keyof typeof saringan, string>;

function cocok({ state, user }: Pemanggil, { jenis, ulp, q }: Saringan): Peralatan[] {
  const dicari = q.trim().toLowerCase();
  return [...state.peralatan.values()]
    .filter(
      (satu) =>
        dalamLingkup(user, satu) &&
        (!jenis || satu.jenis === jenis) &&
        (!ulp || kunciUnit(satu.ulp) === kunciUnit(ulp)) &&
        [satu.nama, satu.kodePeralatan, satu.penyulang].some((isi) => isi?.toLowerCase().includes(dicari)),
    )
    .sort((a, b) => URUTAN_JENIS.indexOf(a.jenis) - URUTAN_JENIS.indexOf(b.jenis) || a.nama.localeCompare(b.nama));
}

function baris({ state }: Context, peralatan: Peralatan) {
  const { foto: _, indukId, garduId, tiangId, ...isi } = peralatan;
  const { latitude, longitude } = posisiEfektif(state, peralatan);
  const induk = indukId ? state.peralatan.get(indukId) : undefined;
  const tiang = tiangId ? state.jaringan.tiang.get(tiangId) : undefined;
  return {
    ...isi,
    up3Key: kunciUnit(isi.up3),
    ulpKey: kunciUnit(isi.ulp),
    latEfektif: latitude,
    lngEfektif: longitude,
    jumlahKubikel: [...state.peralatan.values()].filter((satu) => satu.indukId === isi.id).length,
    indukNama: induk?.nama ?? null,
    indukJenis: induk?.jenis ?? null,
    kodeGardu: (garduId && state.gardu.get(garduId)?.kodeGardu) || null,
    kodeTiang: tiang ? kodeTiang(tiang) : null,
  };
}

export const peralatan: Feature = [
  records('peralatan', (seed) => byId(seed.demo ? buatPeralatan(seed) : [])),

  jenisCari.add({
    jenis: 'peralatan',
    label: 'Peralatan',
    rekaman: (state) => state.peralatan.values(),
    pembaca: roles,
    medan: ['nama', 'kodePeralatan', 'penyulang', 'ulp'],
  }),

  route('GET /api/aset-peralatan', { roles, query: v.object({ ...saringan, ...pageQuery(200) }) }, (call) => {
    const { total, count, offset, peralatan: halaman } = page('peralatan', cocok(call, call.query), call.query);
    return { total, count, offset, peralatan: (halaman as Peralatan[]).map((satu) => baris(call, satu)) };
  }),

  route('GET /api/aset-peralatan/ringkasan', { roles, query: v.object(saringan), guess: 'the answer' }, (call) => {
    const semua = cocok(call, call.query);
    // The other units stay, so that one can be chosen in the place of another.
    const semuaUlp = cocok(call, { ...call.query, ulp: '' });
    return {
      total: semua.length,
      perJenis: [...hitungPer(semua, ({ jenis }) => jenis)].map(([jenis, jumlah]) => ({ jenis, jumlah })),
      perUlp: [...hitungPer(semuaUlp, ({ ulp }) => ulp)].map(([ulp, jumlah]) => ({
        ulpKey: kunciUnit(ulp),
        ulp,
        jumlah,
      })),
    };
  }),

  route('GET /api/aset-peralatan/:id', { roles }, ({ params, ...call }) => {
    const { state, user } = call;
    const satu = found(state.peralatan.get(params.id), 'Peralatan');
    periksaLingkup(user, satu);
    const induk = satu.indukId ? state.peralatan.get(satu.indukId) : undefined;
    const gardu = satu.garduId ? state.gardu.get(satu.garduId) : undefined;
    const tiang = satu.tiangId ? state.jaringan.tiang.get(satu.tiangId) : undefined;
    return {
      peralatan: {
        ...baris(call, satu),
        foto: satu.foto,
        kubikel: [...state.peralatan.values()]
          .filter(({ indukId }) => indukId === satu.id)
          .map((kubikel) => baris(call, kubikel)),
        induk: induk && { id: induk.id, jenis: induk.jenis, nama: induk.nama, kodePeralatan: induk.kodePeralatan },
        gardu: gardu && { id: gardu.id, kodeGardu: gardu.kodeGardu, alamat: gardu.alamat },
        tiang: tiang && {
          id: tiang.id,
          nomorTiang: tiang.nomorTiang,
          kodeTiang: kodeTiang(tiang),
          latitude: tiang.latitude,
          longitude: tiang.longitude,
        },
      },
    };
  }),
];

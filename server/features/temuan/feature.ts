import * as v from 'valibot';

import { type Role, ROLES } from '../../accounts/roles';
import { checkRole, found } from '../../core/checks';
import { type Feature } from '../../core/feature';
import { page, pageQuery } from '../../core/page';
import { Refusal } from '../../core/reply';
import { route } from '../../core/router';
import { byId, records } from '../../core/state';
import { jenisBagikan } from '../bagikan/jenis';
import { teksBagikan } from '../bagikan/teks';
import { jenisCari } from '../cari/jenis';
import { daftarFoto, fotoBerlabel } from '../foto/alamat';
import { jenisBerfoto } from '../foto/jenis';
import { periodeQuery, terbaruDulu } from '../laporan/baca';
import { bolehLihat, type Pemanggil, periksaLingkup } from '../laporan/hak';
import { bisaMenggerakkan, digerakkan, ikutiLaporan, peristiwaLaporan } from '../laporan/riwayat';
import { menjawabTemuan } from '../work-order/work-order';
import { kodeTemuan, temuanDemo } from './buat';
import { buatTemuan } from './demo';
import { buatBanyakTemuan } from './demo-banyak';
import { bolehUbah, workOrderTemuan } from './hak';
import { type Pengukuran, pengukuranFoto } from './pengukuran';
import { laporanBerlaku, laporanTemuan } from './rantai';
import { GRUP_FOTO_TEMUAN, type Temuan } from './temuan';
import { tulisTemuan } from './tulis';

declare module '../../core/state' {
  interface State {
    temuan: Map<string, Temuan>;
    /** The last number that was given out. The number of a deleted finding is not used again. */
    nomorTemuan: number;
  }
}

export const PEMBACA_TEMUAN: readonly Role[] = ROLES.filter((role) => role !== 'PEGAWAI');

const listQuery = v.object({
  objek: v.optional(v.string()),
  status: v.optional(v.string()),
  milik: v.optional(v.literal('saya')),
  light: v.optional(v.picklist(['1', 'daftar'])),
  ...periodeQuery,
  ...pageQuery(20_000),
});

/** The fields of a row in the light forms of the list: for figures, and for a queue of open findings. */
const MEDAN_ANGKA = 'id idLaporan status klasifikasi ulp penyulang tanggalTemuan createdBy createdAt'.split(' ');
const MEDAN_RINGAN = {
  '1': MEDAN_ANGKA,
  daftar: [
    ...MEDAN_ANGKA,
    ...'objek asetGarduId kodeGardu delegatedToRole deskripsi items'.split(' '),
    ...'up3 ulpKey zona segmen latitude longitude'.split(' '),
  ],
};

export const temuan: Feature = [
  records('temuan', (seed) => {
    const semua = seed.demo ? buatTemuan(seed) : [];
    const lainnya = [buatBanyakTemuan, ...temuanDemo.all(seed)];
    for (const satu of seed.demo ? lainnya.flatMap((buat) => buat(seed)) : []) {
      satu.idLaporan = kodeTemuan(satu.ulp, semua.push(satu));
    }
    seed.state.nomorTemuan = semua.length;
    return byId(semua);
  }),
  jenisBerfoto.add({
    jenis: 'temuan',
    rekaman: ({ temuan }) => temuan,
    pembaca: PEMBACA_TEMUAN,
    periksa({ user }, rekaman) {
      const temuan = rekaman as Temuan;
      if (!bolehUbah(user, temuan)) throw new Refusal(403, 'not owner');
      if (temuan.createdBy !== user.id) periksaLingkup(user, temuan);
    },
    letak: ({ pengukuran }, grup) =>
      grup === 'termal' || grup === 'pd'
        ? { baris: found(pengukuranFoto(pengukuran as Pengukuran[], grup), 'Pengukuran'), medan: 'fotoUrls' }
        : undefined,
  }),
  ...['temuan', 'temuan-gardu'].map((jenis) =>
    jenisBagikan.add({
      jenis,
      pembaca: PEMBACA_TEMUAN,
      bahan: (call, id) => {
        const temuan = bukaTemuan(call, id);
        return { teks: teksBagikan('Temuan', temuan), foto: fotoBerlabel(temuan, GRUP_FOTO_TEMUAN) };
      },
    }),
  ),
  records('nomorTemuan', ({ state }) => state.temuan.size),

  ...(['JARINGAN', 'GARDU'] as const).map((objekDicari) =>
    jenisCari.add({
      jenis: objekDicari === 'GARDU' ? 'temuan-gardu' : 'temuan',
      label: objekDicari === 'GARDU' ? 'Temuan Gardu' : 'Temuan Jaringan',
      rekaman: ({ temuan: semua }) => [...semua.values()].filter(({ objek }) => objek === objekDicari),
      pembaca: PEMBACA_TEMUAN,
      medan: ['idLaporan', 'kodeGardu', 'segmen', 'penyulang', 'ulp', 'deskripsi', 'createdByName'],
    }),
  ),

  route('GET /api/temuan', { roles: PEMBACA_TEMUAN, query: listQuery }, ({ query, ...call }) => {
    const { light } = query;
    const cocok = temuanTerlihat(call).filter(
      ({ objek, status, createdBy, tanggalTemuan }) =>
        (query.objek ?? objek) === objek &&
        (query.status ?? status) === status &&
        (!query.milik || createdBy === call.user.id) &&
        query.from <= tanggalTemuan &&
        tanggalTemuan <= query.to,
    );
    cocok.sort((a, b) => terbaruDulu(a.createdAt, b.createdAt));
    return page<object>('temuan', light ? cocok.map((satu) => ringan(satu, MEDAN_RINGAN[light])) : cocok, query);
  }),

  route('GET /api/temuan/:id', {}, ({ params, ...call }) => {
    const satu = bukaTemuan(call, params.id);
    const { kodeGardu, alamat, latitude, longitude } = call.state.gardu.get(satu.asetGarduId as string) ?? {};
    const workOrders = workOrderTemuan(call.state, satu).map(({ id, kode, modul, peranPenerima, status }) => ({
      id,
      kode,
      modul,
      peranPenerima,
      status,
    }));
    return { ...satu, workOrders, gardu: kodeGardu ? { kodeGardu, alamat, latitude, longitude } : null };
  }),

  route('GET /api/temuan/:id/laporan', {}, ({ params, ...call }) =>
    laporanTemuan(call.state, bukaTemuan(call, params.id).id),
  ),

  ...tulisTemuan,

  // A finding follows the review of the report that answers it, and is handed back when that report is withdrawn.
  peristiwaLaporan.add(({ nama, laporan, from, to }, { state, user, now }) => {
    const dijawab = typeof laporan.temuanId === 'string' ? state.temuan.get(laporan.temuanId) : undefined;
    if (!dijawab || !bisaMenggerakkan({ from, to }) || from === to || dijawab.status === 'CANCELLED') return;
    const menjawab = menjawabTemuan(state, dijawab, nama);
    if (!menjawab && !digerakkan(dijawab, laporan)) return;
    const menunggu = dijawab.delegatedToRole ? 'DELEGASI' : 'OPEN';
    const status = !menjawab || to === null || to === 'DRAFT' ? menunggu : to;
    ikutiLaporan(dijawab, { laporan, status, semua: laporanBerlaku(state, dijawab) }, { oleh: user, saat: now() });
  }),
];

function ringan(temuan: Temuan, medan: readonly string[]) {
  const isi = medan.map((nama) => [nama, temuan[nama]] as const);
  return { ...Object.fromEntries(isi), adaFoto: daftarFoto(temuan, 'kondisi').length > 0 };
}

export function temuanTerlihat({ state, user }: Pemanggil): Temuan[] {
  return [...state.temuan.values()].filter((satu) => bolehLihat(user, satu));
}

function bukaTemuan({ state, user }: Pemanggil, id: string): Temuan {
  checkRole(user, PEMBACA_TEMUAN);
  const satu = found(state.temuan.get(id), 'Temuan');
  if (satu.createdBy !== user.id) periksaLingkup(user, satu);
  return satu;
}

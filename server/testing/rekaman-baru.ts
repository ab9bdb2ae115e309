import { randomUUID } from 'node:crypto';

import { KATEGORI } from '../features/gangguan/gangguan';
import { type Gardu } from '../features/gardu/gardu';
import { KOMPONEN } from '../features/inspeksi-gardu/inspeksi';
import { KELUARGA_LAPORAN, modulDari, type NamaKeluarga } from '../features/laporan/keluarga';
import { isiDari } from '../features/pengajuan-gardu/pengajuan';
import { CONTOH_ISIAN } from './laporan';

/** Where a record is made, and the substation that it names. */
export interface Tempat {
  up3: string;
  ulp: string;
  gardu: Gardu;
}

export type Perubahan = [type: string, resourceId: string, payload: object];

/** A new record of one kind: who can make it, and the changes by which it arrives. */
export interface RekamanBaru {
  oleh: string;
  /** It names a substation. */
  bergardu?: true;
  buat: (tempat: Tempat) => Perubahan[];
}

const SAAT = '2026-01-05T02:00:00.000Z';
const HARI = '2026-01-05';

const laporan = (nama: NamaKeluarga, oleh: string): RekamanBaru => ({
  oleh,
  bergardu: KELUARGA_LAPORAN[nama].gardu,
  buat({ up3, ulp, gardu }) {
    const id = randomUUID();
    const garduSnapshot = KELUARGA_LAPORAN[nama].gardu && { id: gardu.id };
    const isi = { id, ...CONTOH_ISIAN[nama], up3, ulp, ...(garduSnapshot && { garduSnapshot }) };
    return [[`${modulDari(nama)}.create`, id, { [KELUARGA_LAPORAN[nama].bungkus]: isi }]];
  },
});

const temuan = (objek?: 'GARDU'): RekamanBaru => ({
  oleh: 'fajar',
  bergardu: true,
  buat({ up3, ulp, gardu: { id: asetGarduId, kodeGardu } }) {
    const id = randomUUID();
    const isi = { id, up3, ulp, tanggalTemuan: HARI, klasifikasi: 'NON_VEGETASI', ...(objek && { objek }) };
    return [['temuan.create', id, { temuan: { ...isi, asetGarduId, kodeGardu }, items: [], fotoRefs: [] }]];
  },
});

function buatGangguan({ up3, ulp }: Tempat): Perubahan[] {
  const id = randomUUID();
  const letak = { up3, ulp, penyulang: 'Anggrek', zona: null, segmen: null, latitude: null, longitude: null };
  const sebab = { kategoriId: KATEGORI[0]!.id, rincianSebab: null, deskripsi: null, indikasi: ['TANPA INDIKASI'] };
  const arus = { arusR: null, arusS: null, arusT: null, arusN: null };
  return [['gangguan.catat', id, { gangguan: { id, waktuKejadian: SAAT, ...letak, ...sebab, ...arus, sumber: 'HP' } }]];
}

function buatInspeksi({ gardu: { id: asetGarduId, kodeGardu } }: Tempat): Perubahan[] {
  const id = randomUUID();
  const kosong = { latitude: null, longitude: null, diambilAt: null, catatan: null, items: [] };
  const komponen = KOMPONEN.map((satu) => ({ komponen: satu, kondisi: 'BAIK', keterangan: '' }));
  const isi = { id, tier: 1, tanggalInspeksi: HARI, asetGarduId, kodeGardu, sumber: 'HP', komponen, ...kosong };
  const fotoRefs = KOMPONEN.map((satu) => ({ group: 'komponen', komponen: satu, index: 0, hash: 'a'.repeat(64) }));
  return [['inspeksi_gardu.simpan', id, { laporan: isi, fotoRefs }]];
}

/** A patrol that is recorded afterwards, with a result at the substation. */
function buatSusulan({ up3, ulp, gardu }: Tempat): Perubahan[] {
  const [id, hasilId] = [randomUUID(), randomUUID()];
  const tujuan = { penyulangTujuan: null, zonaTujuan: null, segmenTujuan: null };
  const inspeksi = { id, up3, ulp, tanggalInspeksi: HARI, mulaiAt: SAAT, ...tujuan, sumber: 'WEB' };
  const letak = { penyulang: null, zona: null, segmen: 'Jl. Merdeka', latitude: null, longitude: null };
  const isi = { kondisi: 'BAIK', tiangId: null, kodeTiang: null, catatan: null, items: [] };
  const hasil = { id: hasilId, urutan: 0, ...letak, ...isi, objek: 'GARDU', asetGarduId: gardu.id };
  return [
    ['inspeksi_rutin.mulai', id, { inspeksi }],
    ['inspeksi_rutin.hasil', hasilId, { inspeksiId: id, hasil }],
    ['inspeksi_rutin.selesai', id, { inspeksiId: id, selesaiAt: SAAT }],
  ];
}

function buatPengajuan({ up3, ulp, gardu }: Tempat): Perubahan[] {
  const id = randomUUID();
  const payload = { ...isiDari(gardu), up3, ulp };
  return [['aset_gardu_update_request.create', id, { id, payload, up3, ulp, targetAsetGarduId: gardu.id }]];
}

/** Every kind of record that a phone's outbox delivers. */
export const REKAMAN_BARU: Record<string, RekamanBaru> = {
  'eksekusi ROW': laporan('eksekusi-row', 'joko'),
  'eksekusi P0': laporan('eksekusi-p0', 'hadi'),
  'KMS ROW': laporan('kms-row', 'eko'),
  'penebangan ekstra': laporan('penebangan-ekstra', 'joko'),
  'pemeliharaan JTM/R': laporan('pemeliharaan-jtmr', 'indra'),
  'pemeliharaan gardu': laporan('pemeliharaan-gardu', 'indra'),
  'pengukuran gardu': laporan('pengukuran-gardu', 'hadi'),
  'penyeimbangan gardu': laporan('penyeimbangan-gardu', 'indra'),
  temuan: temuan('GARDU'),
  'temuan jaringan di gardu': temuan(),
  gangguan: { oleh: 'eko', buat: buatGangguan },
  'inspeksi gardu': { oleh: 'fajar', bergardu: true, buat: buatInspeksi },
  'inspeksi susulan': { oleh: 'fajar', bergardu: true, buat: buatSusulan },
  'pengajuan gardu': { oleh: 'eko', bergardu: true, buat: buatPengajuan },
};

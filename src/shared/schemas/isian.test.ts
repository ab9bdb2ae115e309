import * as v from 'valibot';

import { eksekusiP0CreateSchema, eksekusiRowCreateSchema } from './eksekusi';
import { garduListQuerySchema } from './gardu';
import { kmsRowCreateSchema } from './kms-row';
import { penebanganEkstraCreateSchema } from './penebangan-ekstra';
import { temuanCreateSchema, temuanPatchSchema } from './temuan';

const tempat = { up3: ' ', ulp: 'Samarinda Kota', penyulang: 'P1', zona: 'Z1', segmen: 'S1' };
const kerja = {
  ...tempat,
  tanggal: '2024-02-30',
  statusPadam: 'TANPA PADAM',
  jenisPohon: 'Akasia',
  kondisiPekerjaan: ['Hujan es'],
  latitude: -0.5,
  longitude: 117.1,
};
const row = { ...kerja, eksekusi: 'PANGKAS', jumlah: 1 };
const p0 = { ...row, subUlp: 'Kota' };
const tebang = { ...kerja, diameter: '10-20 cm', jumlahPohon: 0.5 };
const kms = { ...tempat, tanggal: '2026-02-03', tahap: 'Realisasi', statusPadam: 'Padam', rencanaKms: 99_999 };
const temuan = { up3: 'UP3 A', ulp: 'ULP B', klasifikasi: 'VEGETASI' };

const formulir: Record<string, [v.GenericSchema, object]> = {
  ROW: [eksekusiRowCreateSchema, row],
  P0: [eksekusiP0CreateSchema, p0],
  KMS: [kmsRowCreateSchema, kms],
  felling: [penebanganEkstraCreateSchema, tebang],
  finding: [temuanCreateSchema, temuan],
  'changed finding': [temuanPatchSchema, {}],
  'substation query': [garduListQuerySchema, {}],
};

test.each<[string, object, string[]]>([
  ['ROW', {}, []],
  [
    'ROW',
    { tanggal: '', statusPadam: '', up3: '' },
    ['format tanggal YYYY-MM-DD', 'Status padam belum dipilih', 'UP3 wajib'],
  ],
  ['ROW', { statusPadam: 'Padam' }, ['Status padam belum dipilih']],
  ['ROW', { jumlah: 0.5 }, ['Jumlah harus bilangan bulat', 'Jumlah minimal 1']],
  ['ROW', { jumlah: 10_000 }, ['Jumlah maksimal 9.999']],
  ['ROW', { jenisPohon: 'x'.repeat(121) }, ['Jenis pohon maksimal 120 karakter']],
  ['ROW', { kondisiPekerjaan: [] }, ['Minimal pilih 1 kondisi pekerjaan']],
  ['ROW', { latitude: NaN, longitude: 181 }, ['Latitude wajib diisi', 'Longitude maksimal 180']],
  ['P0', { subUlp: '', penyulang: '' }, ['Sub-ULP wajib', 'Penyulang wajib']],
  ['KMS', { penyulang: null, realisasiKms: null }, []],
  ['KMS', { statusPadam: 'PADAM', penyulang: '' }, ['Status padam belum dipilih', 'Penyulang wajib']],
  ['KMS', { rencanaKms: 1e5, realisasiKms: -1 }, ['Rencana KMS maksimal 99.999', 'Realisasi KMS minimal 0']],
  ['felling', { subUlp: null }, []],
  ['felling', { jumlahPohon: 0.05, diameter: '' }, ['Diameter wajib', 'Jumlah minimal 0.1']],
  ['finding', { tanggalTemuan: '2026-13-45', fotoUrls: ['https://foto.example/1.jpg'] }, []],
  [
    'finding',
    { tanggalTemuan: '2026-2-03', latitude: null },
    ['format tanggal harus YYYY-MM-DD', 'Latitude wajib diisi'],
  ],
  ['finding', { fotoUrls: ['1.jpg'] }, ['Foto urls tidak valid']],
  ['finding', { klasifikasi: undefined, items: [] }, ['wajib kirim items[] atau klasifikasi']],
  ['finding', { klasifikasi: undefined, items: [{ jumlah: 100_001 }] }, ['Jumlah maksimal 100.000']],
  ['finding', { items: Array(51).fill({}) }, ['Items maksimal 50']],
  ['changed finding', { latitude: null }, []],
  ['changed finding', { deskripsi: 'ab' }, ['Deskripsi minimal 3 karakter']],
  ['substation query', { limit: 5000, offset: 0 }, []],
  ['substation query', { limit: 5001, offset: -1 }, ['Limit maksimal 5.000', 'Offset minimal 0']],
])('%s with %j says %j', (nama, ubahan, pesan) => {
  const [skema, isian] = formulir[nama]!;
  const { issues = [] } = v.safeParse(skema, { ...isian, ...ubahan });
  expect(issues.map(({ message }) => message)).toEqual(pesan);
});

test('what a form holds beyond its fields is dropped, and an issue says which field it is about', () => {
  expect(v.parse(eksekusiRowCreateSchema, { ...row, foto: [] })).toStrictEqual(row);
  const { issues = [] } = v.safeParse(eksekusiP0CreateSchema, { ...row, latitude: undefined });
  expect(issues.map((masalah) => [v.getDotPath(masalah), masalah.message])).toEqual([
    ['subUlp', 'Sub ULP wajib diisi'],
    ['latitude', 'Latitude wajib diisi'],
  ]);
});

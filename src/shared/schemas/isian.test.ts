import * as v from 'valibot';

import { eksekusiP0CreateSchema, eksekusiRowCreateSchema } from './eksekusi';
import { penebanganEkstraCreateSchema } from './penebangan-ekstra';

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

const formulir: Record<string, [v.GenericSchema, object]> = {
  ROW: [eksekusiRowCreateSchema, row],
  P0: [eksekusiP0CreateSchema, p0],
  felling: [penebanganEkstraCreateSchema, tebang],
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
  ['felling', { subUlp: null }, []],
  ['felling', { jumlahPohon: 0.05, diameter: '' }, ['Diameter wajib', 'Jumlah minimal 0.1']],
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

import {
  DIMENSI_BAKU,
  DIMENSI_REKAP,
  dimensiTampil,
  opsiDimensi,
  type KunciRekap,
  type PilihanRekap,
} from './rekap-filter';

const ROWS = [
  { ulp: 'Desa', penyulang: 'Mawar', kapasitas: 200, items: [{ jenis: 'sambung' }] },
  { ulp: 'kota', penyulang: 'Melati', kapasitas: 200, items: [{ item: 'Ganti ' }, { jenisPkr: 'ganti' }, {}] },
  { ulp: 'KOTA', penyulang: 'Mawar', kapasitas: '50' },
  { ulp: ' Kota', kapasitas: 100, items: [{ jenis: 'Angkat' }, { jenis: 'Sambung' }] },
];

test.each<[KunciRekap, PilihanRekap, string]>([
  ['ulp', {}, 'KOTA 2|DESA 1| KOTA 1'],
  ['ulp', { penyulang: ['MAWAR'], ulp: ['DESA'] }, 'DESA 1|KOTA 1'],
  ['penyulang', { itemPekerjaan: ['ANGKAT', 'GANTI'] }, 'MELATI 1'],
  ['kapasitas', {}, '50 1|100 1|200 2'],
  ['itemPekerjaan', {}, 'SAMBUNG 2|ANGKAT 1|GANTI 1'],
  ['zona', {}, ''],
])('the options of %s under %j are "%s"', (key, pilihan, teks) => {
  const opsi = opsiDimensi(ROWS, key, pilihan).map(({ key, count }) => `${key} ${count}`);
  expect(opsi.join('|')).toBe(teks);
});

test.each<[KunciRekap, string, string]>([
  ['klasifikasi', 'NON_VEGETASI', 'NON VEGETASI'],
  ['pembuat', 'SITI NUR-AINI', 'Siti Nur-aini'],
  ['kategoriBeban', 'BELUM_TERUKUR', 'Belum Terukur'],
])('in %s, %s reads %s', (key, nilai, label) => {
  expect(DIMENSI_REKAP[key].label?.(nilai)).toBe(label);
});

test.each([
  ['ADMIN', 'up3 ulp penyulang zona segmen'],
  ['TL_UP3', 'ulp penyulang zona segmen'],
  ['TL_ULP', 'penyulang zona segmen'],
])('%s can filter by %s', (role, dimensi) => {
  expect(dimensiTampil(DIMENSI_BAKU, role).join(' ')).toBe(dimensi);
});

import { menuAset, RUTE_ASET } from './aset';
import type { BagianMenu } from './kisi';
import { bolehBuatLaporan, menuLaporanBaru, RUTE_LANGSUNG_LAPORAN, RUTE_BUAT_LAPORAN } from './laporan-baru';
import { menuModul, RUTE_LANGSUNG_MODUL, RUTE_MODUL } from './modul';

const kunci = (menu: BagianMenu[]) => menu.map(({ items }) => items.map(({ key }) => key).join(' '));

test.each([
  ['new reports of a tree crew', menuLaporanBaru('HAR_ROW'), ['row penebangan-ekstra']],
  [
    'new reports of a service crew',
    menuLaporanBaru('YANTEK'),
    ['pengukuran-gardu', 'p0 penebangan-ekstra', 'pemeliharaan-jtmr'],
  ],
  [
    'only what the caller offers and the role may',
    menuLaporanBaru('INSPEKTOR', ['row', 'inspeksi-gardu-tier-2']),
    ['inspeksi-gardu-tier-2'],
  ],
  ['without a role, in the order of the menu', menuLaporanBaru(null, ['p0', 'row']), ['row p0']],
  ['modules of a tree crew', menuModul('HAR_ROW'), ['ringkasan', 'inspeksi', 'kms-row eksekusi-row penebangan-ekstra']],
  ['modules of an unknown role', menuModul('TAMU'), []],
  ['assets of a tree crew', menuAset('HAR_ROW'), ['penyulang', 'jtm', 'tiang', 'peralatan']],
])('the menu shows %s', (_, menu, harapan) => {
  expect(kunci(menu)).toEqual(harapan);
});

test.each([
  ['TL_UP3', 'gangguan', true],
  ['TL_UP3', 'pemeliharaan-gardu', false],
  ['INSPEKSI', 'temuan-gardu', true],
  ['ADMIN', 'inspeksi-tier-2', false],
])('may %s create %s? %s', (role, key, boleh) => {
  expect(bolehBuatLaporan(role, key)).toBe(boleh);
});

test('every entry of the menus leads to a screen', () => {
  const menu = [
    [menuLaporanBaru(null), { ...RUTE_BUAT_LAPORAN, ...RUTE_LANGSUNG_LAPORAN }],
    [menuModul(null), { ...RUTE_MODUL, ...RUTE_LANGSUNG_MODUL }],
    [menuAset(null), RUTE_ASET],
  ] as const;
  const tanpaRute = menu.flatMap(([isi, rute]) =>
    kunci(isi).flatMap((baris) => baris.split(' ').filter((satu) => !rute[satu])),
  );
  expect(tanpaRute).toEqual([]);
});

import { alasanPenolakanTile, pilihUntukDibuang } from './unduhan-tile-aturan';

test.each<[number, Record<string, unknown>, string | null]>([
  [200, { 'content-type': 'image/png; charset=binary' }, null],
  [200, {}, null],
  [200, { 'Content-Type': 'text/html; charset=utf-8' }, 'content-type text/html; charset=utf-8'],
  [200, { 'X-Blocked': 'yes', 'content-type': 'image/png' }, 'yes'],
  [200, { 'x-blocked': null, 'content-type': undefined }, null],
  [403, { 'content-type': 'image/png' }, 'status 403'],
  [204, {}, 'status 204'],
])('an answer with status %d and %j is refused for: %s', (status, headers, alasan) => {
  expect(alasanPenolakanTile(status, headers)).toBe(alasan);
});

test('of too many tiles, what is no tile goes first, then the lowest zooms', () => {
  const banyak = (zoom: number, jumlah: number) => Array.from({ length: jumlah }, (_, x) => `${zoom}_${x}_7.png`);
  const nama = [...banyak(16, 6000), ...banyak(12, 2000)];
  expect(pilihUntukDibuang(nama)).toEqual([]);
  const dibuang = pilihUntukDibuang([...nama, 'notes.txt']);
  expect([dibuang.length, dibuang[0]]).toEqual([2001, 'notes.txt']);
  expect(dibuang.slice(1).every((satu) => satu.startsWith('12_'))).toBe(true);
  expect(pilihUntukDibuang(['9_2_1.png', '10_1_1.png', '9_10_1.png'], 2, 1)).toEqual(['9_10_1.png', '9_2_1.png']);
});

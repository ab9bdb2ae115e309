import { fotoPenyeimbangan, teksUnbalance, type BarisSeimbang } from './daftar';

const baris = (isi: object) => ({ id: 'L1', ...isi }) as BarisSeimbang;
const sebelum = { rSebelum: 100, sSebelum: 50, tSebelum: 30 };
const sesudah = { rSesudah: 100, sSesudah: 100, tSesudah: 100 };

test.each([
  [{ ...sebelum, ...sesudah }, 'Unbalance 44% → 0%'],
  [{ ...sebelum, tSebelum: null, ...sesudah }, 'Unbalance — → 0%'],
  [{ ...sebelum, garduSnapshot: { fasa: 2 } }, '1 fasa'],
  [{ ...sebelum, garduSnapshot: { fasa: 0 } }, '1 fasa'],
  [{ rSebelum: '100', sSebelum: '50', tSebelum: '30' }, '—'],
])('the row %j reads %s', (isi, teks) => expect(teksUnbalance(baris(isi))).toBe(teks));

const jurusan = [
  { nomor: 2, fotoRSebelumUrl: 'https://f/r2.jpg' },
  { nomor: 1, fotoRSebelumUrl: '', fotoNSebelumUrl: 'https://f/n1.jpg' },
];

test.each([
  [{ fotoRSebelumUrl: 'https://f/r.jpg?x=1', fotoNSebelumUrl: 'https://f/n.jpg' }, /^https:\/\/f\/r\.jpg\?x=1&v=\w+$/],
  [{ fotoNSebelumUrl: '/data/n.jpg' }, /^\/data\/n\.jpg$/],
  [{ fotoNSebelumUrl: 'foto/n.jpg' }, /\/L1\/foto\/n_sebelum\?v=\w+&w=200$/],
  [{ fotoRSebelumUrl: 'https://cdn/foto/r.jpg' }, /r\.jpg\?v=\w+&w=200$/],
  [{ mode: 'JURUSAN', jurusan }, /n1\.jpg\?v=/],
  [{ mode: 'JURUSAN', fotoEvidenGarduUrls: ['', 'https://f/e.jpg'] }, /e\.jpg\?v=/],
  [{ mode: 'JURUSAN', fotoEvidenGarduUrl: 'foto/e.jpg' }, /^null$/],
  [{ mode: 'INDUK', jurusan, fotoEvidenGarduUrl: 'https://f/e.jpg' }, /^null$/],
])('the thumbnail of %j', (isi, alamat) => {
  expect(String(fotoPenyeimbangan(baris(isi), 'baris'))).toMatch(alamat);
});

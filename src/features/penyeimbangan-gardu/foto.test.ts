import { fotoSeimbang } from './foto';

const foto = (isi: object) => fotoSeimbang({ id: 'L1', idLaporan: 'PB-1', status: 'PENDING', ...isi });

test('the gallery goes through the directions by their numbers, each before and then after', () => {
  const { galeriUkur, jumlah } = foto({
    mode: 'JURUSAN',
    fotoRSebelumUrl: 'https://f/induk.jpg',
    jurusan: [
      { id: 'b', nomor: 2, fotoRSesudahUrl: 'file:///antre/r.jpg' },
      { id: 'a', nomor: 1, fotoRSesudahUrl: 'https://f/r.jpg', fotoFfSebelumUrl: 'https://f/ff.jpg' },
    ],
  });
  expect(jumlah).toBe(3);
  expect(galeriUkur.map(({ label }) => label)).toEqual([
    'Jurusan 1 · FF Sebelum',
    'Jurusan 1 · R Sesudah',
    'Jurusan 2 · R Sesudah',
  ]);
  expect(galeriUkur[0]!.url).toMatch(/\/L1\/foto\/ff_sebelum\?jurusanId=a&w=1600&v=\w+$/);
  expect(galeriUkur[0]!.ubin).toMatch(/^https:\/\/f\/ff\.jpg\?v=\w+$/);
  expect(galeriUkur[2]).toMatchObject({ url: 'file:///antre/r.jpg', ubin: 'file:///antre/r.jpg' });
});

test.each([
  [{ mode: 'JURUSAN' }, []],
  [{ mode: 'JURUSAN', jurusan: [] }, [null]],
  [{ jurusan: [{ id: 'a', nomor: 1 }] }, [null]],
])('the report %j shows the readings of %j', (isi, nomor) => {
  expect(foto(isi).blok.map((blok) => blok.nomor)).toEqual(nomor);
});

test('several photos of one kind of evidence are numbered, and a kind without any keeps its tile', () => {
  const { eviden, galeriEviden } = foto({ fotoEvidenGarduUrls: ['https://f/1.jpg', 'https://f/2.jpg'] });
  expect(eviden.map(({ label }) => label)).toEqual(['Eviden Gardu 1', 'Eviden Gardu 2', 'Eviden Pekerjaan']);
  expect(galeriEviden.map(({ url }) => /eviden_gardu\?(.*)w=/.exec(url)?.[1])).toEqual(['', 'index=1&']);
});

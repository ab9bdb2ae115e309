import { fotoEksekusi } from './foto';
import { VARIAN_P0 } from './varian';

test('the gallery numbers the photos of a group, and a queued photo stands in for its first one only', () => {
  const laporan = {
    id: 'l1',
    fotoSebelumUrls: ['https://s/a.jpg', 'https://s/b.jpg'],
    fotoSesudahUrls: ['https://s/c.jpg'],
  };
  const { galeri, awal, alamat, meta } = fotoEksekusi(VARIAN_P0, laporan, {
    sebelum: 'file:///a',
    collage: 'file:///k',
  });
  expect(galeri).toEqual([
    { label: 'Foto Sebelum Eksekusi 1', url: 'file:///a' },
    {
      label: 'Foto Sebelum Eksekusi 2',
      url: expect.stringMatching(/eksekusi-p0\/l1\/foto\/sebelum\/1\?w=1600&v=\w+$/) as string,
    },
    { label: 'Foto Sesudah Eksekusi', url: alamat('sesudah', 1600) },
    { label: 'Collage Sebelum-Sesudah', url: 'file:///k' },
  ]);
  expect(awal).toEqual({ sebelum: 0, sesudah: 2, collage: 3 });
  expect(meta.map(({ storageUrl }) => storageUrl.slice(-5))).toEqual(['a.jpg', 'a.jpg', 'c.jpg', 'c.jpg']);
});

test('a report made on the phone shows its own files, and asks the server for none', () => {
  const { alamat, awal, meta } = fotoEksekusi(VARIAN_P0, { id: 'l1', fotoSesudahUrls: ['file:///b'] });
  expect([alamat('sebelum', 600), alamat('sesudah', 600), awal.sebelum, meta]).toEqual([null, 'file:///b', -1, []]);
});

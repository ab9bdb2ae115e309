import type { FotoDiHp } from '@/shared/foto-queue/hooks';

import { fotoEksekusi } from './foto';
import { VARIAN_P0 } from './varian';

const diHp = (nama: string, replaces = ''): FotoDiHp => ({
  localPath: `file:///${nama}.jpg`,
  hash: nama,
  replaces,
});

const LAPORAN = {
  id: 'l1',
  fotoSebelumUrls: ['https://s/rekan.jpg', 'https://s/saya.jpg'],
  fotoSesudahUrls: ['https://s/c.jpg'],
  collageUrl: 'https://s/k.jpg',
};

test('the gallery numbers the photos of a group, and shows each once, in its place, whoever has taken the first', () => {
  const { susunGaleri, alamat, meta } = fotoEksekusi(VARIAN_P0, LAPORAN);
  const { galeri, ubin } = susunGaleri(
    new Map([
      ['sebelum:0', diHp('saya')],
      ['sesudah:0', diHp('baru', 'https://s/c.jpg')],
      ['collage:0', diHp('kolase lama')],
    ]),
  );
  expect(galeri).toEqual([
    {
      label: 'Foto Sebelum Eksekusi 1',
      url: expect.stringMatching(/eksekusi-p0\/l1\/foto\/sebelum\/0\?w=1600&v=\w+$/) as string,
    },
    { label: 'Foto Sebelum Eksekusi 2', url: 'file:///saya.jpg' },
    { label: 'Foto Sesudah Eksekusi', url: 'file:///baru.jpg' },
    { label: 'Collage Sebelum-Sesudah', url: alamat('collage', 1600) },
  ]);
  expect(ubin).toEqual({
    sebelum: { uri: alamat('sebelum', 600), ke: 0 },
    sesudah: { uri: 'file:///baru.jpg', ke: 2 },
    collage: { uri: alamat('collage', 600), ke: 3 },
  });
  expect(meta.map(({ storageUrl }) => storageUrl.slice(-5))).toEqual([
    'n.jpg',
    'n.jpg',
    'c.jpg',
    'c.jpg',
    'k.jpg',
    'k.jpg',
  ]);
});

test('a report made on the phone shows its newest files, and asks the server for none', () => {
  const { alamat, susunGaleri, meta } = fotoEksekusi(VARIAN_P0, { id: 'l1', fotoSesudahUrls: ['file:///b'] });
  const { galeri, ubin } = susunGaleri(new Map());
  expect([alamat('sebelum', 600), alamat('sesudah', 600), ubin.sebelum.ke, meta]).toEqual([null, 'file:///b', -1, []]);
  expect(galeri).toEqual([{ label: 'Foto Sesudah Eksekusi', url: 'file:///b' }]);

  const diganti = susunGaleri(new Map([['sesudah:0', diHp('baru', '["b"]')]]));
  expect(diganti.galeri).toEqual([{ label: 'Foto Sesudah Eksekusi', url: 'file:///baru.jpg' }]);
});

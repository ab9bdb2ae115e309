import type { PengukuranGardu } from '@/shared/schemas/pengukuran-gardu';

import { garduLaporan } from './aturan/snapshot';
import { susunFotoUkur } from './rincian';

const susun = (isi: object) => susunFotoUkur({ id: 'l1', ...isi } as PengukuranGardu);
const FOTO = 'file:///a.jpg';

test.each([
  [{ waktu: 'Siang', fotoRUrl: FOTO }, 'Foto ukur', 'Siang · WBP · 1 dari 6 foto', 'R S T N FF FN'],
  [
    { data: { waktu: 'Malam' }, mode: 'JURUSAN', jurusan: [] },
    'Foto ukur',
    'Malam · LWBP · 0 dari 6 foto',
    'R S T N FF FN',
  ],
  [{ garduSnapshot: { fasa: 2 } }, 'Foto ukur · 1 fasa', '0 dari 3 foto', 'R N FN'],
  [
    { garduSnapshot: { fasa: 1 }, waktu: 'Siang', mode: 'JURUSAN', jurusan: [{ nomor: 1 }, { nomor: 2, s: 0 }] },
    'Foto ukur · 1 fasa',
    '0 dari 8 foto',
    'R S N FN',
  ],
])('the photo card of %j', (isi, judul, keterangan, sel) => {
  const kartu = susun(isi);
  expect(kartu).toMatchObject({ judul, keterangan });
  expect(kartu.kelompok[0]!.sel.map(({ label }) => label).join(' ')).toBe(sel);
});

test("a cell opens the viewer on its own photo, among those of all directions in their numbers' order", () => {
  const jurusan = [
    { nomor: 2, fotoTUrl: 'file:///t2.jpg', fotoFfUrl: FOTO },
    { nomor: 1, fotoNUrl: FOTO },
  ];
  const { kelompok, galeri } = susun({ mode: 'JURUSAN', jurusan });
  expect(galeri.map(({ label }) => label)).toEqual([
    'Jurusan 1 · Netral (N)',
    'Jurusan 2 · Fasa T',
    'Jurusan 2 · Fasa-Fasa',
  ]);
  expect(galeri[kelompok[1]!.sel[2]!.diGaleri]!.url).toBe('file:///t2.jpg');
  expect(kelompok.map(({ kurang }) => kurang)).toEqual([5, 4]);
});

test("a report's own point and unit hold over its snapshot's, and a coordinate of 0 is no place", () => {
  const garduSnapshot = { latitude: -3.3, longitude: 114.5, ulp: 'Lama', namaGardu: ' ', nama_gardu: 'Pasar' };
  expect(garduLaporan({ garduSnapshot, latitude: -3.4, ulp: 'Kota', namaGardu: 'Lain' })).toMatchObject({
    titik: { latitude: -3.4, longitude: 114.5 },
    info: { ulp: 'Kota' },
    namaGardu: 'Pasar',
  });
  expect(garduLaporan({ garduSnapshot, latitude: 0 }).titik).toBeNull();
});

import { files } from '@/platform/files';
import { gallery } from '@/platform/image-picker/index.node';
import type { PickedImage } from '@/platform/image-picker/types';
import { wipeTestPhone } from '@/platform/test-phone';
import { createTestJpeg } from '@/testing/jpeg';

import { pesanGalatGaleri, pickMultiplePhotosFromGallery, pickPhotoFromGallery } from './pilih-galeri';

const BESAR = { width: 3000, height: 4000 };
const FOLDER = `${files.cache}ImagePicker/`;

async function pilih(nama: string, lain: Partial<PickedImage> = {}, isi = createTestJpeg(BESAR)): Promise<void> {
  await files.writeBytes(FOLDER + nama, isi);
  gallery.chosen.push({ uri: FOLDER + nama, ...BESAR, fileName: nama, exif: null, ...lain });
}

beforeEach(wipeTestPhone);

test('a picked photo has the standard size and its EXIF position, and the large copy is gone', async () => {
  const exif = { GPSLatitude: 0.875, GPSLatitudeRef: 'S', GPSLongitude: 122.75, GPSLongitudeRef: 'E' };
  await pilih('a.jpg', { exif });

  expect(await pickPhotoFromGallery()).toEqual({
    uri: expect.any(String),
    width: 1200,
    height: 1600,
    source: 'gallery',
    fileName: 'a.jpg',
    exif,
    latitude: -0.875,
    longitude: 122.75,
  });
  expect(await files.list(FOLDER)).toEqual([]);
});

test('a cancelled pick gives nothing', async () => {
  expect(await pickPhotoFromGallery()).toBeNull();
  expect(await pickMultiplePhotosFromGallery()).toEqual([]);
});

test('several keep their order, and one that cannot be made smaller stays as it is', async () => {
  await pilih('a.heic', {}, Uint8Array.of(1, 2, 3));
  await pilih('b.jpg');

  const [pertama, kedua] = await pickMultiplePhotosFromGallery();
  expect(pertama).toMatchObject({ uri: `${FOLDER}a.heic`, ...BESAR });
  expect(kedua).toMatchObject({ fileName: 'b.jpg', width: 1200 });
  expect(await files.list(FOLDER)).toEqual(['a.heic']);
});

test('a file that is no picture is refused with its reason', async () => {
  await pilih('catatan.jpg', { width: 0, height: 0 }, Uint8Array.of(1, 2, 3));

  const pesan = await pickPhotoFromGallery().catch(pesanGalatGaleri);
  expect(pesan).toBe('Foto tidak bisa dibuka: berkas yang dipilih bukan gambar, atau rusak.');
  expect(await files.list(FOLDER)).toEqual([]);
});

test.each([
  [new Error('Permission denied, NETWORK down'), /iCloud/],
  [new Error('Different picking in progress'), /Galeri masih terbuka/],
  ['permission denied', /belum diberi akses/],
  [undefined, /Coba pilih foto lain/],
])('the failure %s gets its message', (gagal, pesan) => {
  expect(pesanGalatGaleri(gagal)).toMatch(pesan);
});

import { inspectPicture } from '@/platform/drawing/index.node';
import { files } from '@/platform/files';
import { fileFaults } from '@/platform/files/index.node';
import { gallery } from '@/platform/image-picker/index.node';
import type { PickedImage } from '@/platform/image-picker/types';
import { wipeTestPhone } from '@/platform/test-phone';
import { createTestJpeg } from '@/testing/jpeg';

import { diAtasPutih, pesanGalatGaleri, pickMultiplePhotosFromGallery, pickPhotoFromGallery } from './pilih-galeri';

const BESAR = { width: 3000, height: 4000 };
const FOLDER = `${files.cache}ImagePicker/`;

async function pilih(nama: string, lain: Partial<PickedImage> = {}, isi = createTestJpeg(BESAR)): Promise<void> {
  await files.writeBytes(FOLDER + nama, isi);
  gallery.chosen.push({ uri: FOLDER + nama, ...BESAR, fileName: nama, exif: null, ...lain });
}

beforeEach(() => {
  fileFaults.clear();
  wipeTestPhone();
});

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

test('several keep their order, and stay as they are on a phone without room for smaller ones', async () => {
  await pilih('a.jpg');
  await pilih('b.jpg');
  fileFaults.add(/edited-photos/);
  const foto = await pickMultiplePhotosFromGallery();
  expect(foto).toMatchObject([{ uri: `${FOLDER}a.jpg`, ...BESAR }, { uri: `${FOLDER}b.jpg` }]);
});

test('a picture of another shape is cut, and stays whole for whoever reads the stamp at its foot', async () => {
  const asli = { width: 2160, height: 3840 };
  await pilih('a.jpg', asli, createTestJpeg(asli));
  const utuh = { uri: `${FOLDER}a.jpg`, ...asli };
  expect(await pickPhotoFromGallery()).toMatchObject({ width: 1200, height: 1600, utuh });
  expect(await files.info(utuh.uri)).not.toBeNull();
});

const RUSAK = 'berkas yang dipilih bukan gambar, atau rusak.';
const MINTA_JPEG = 'foto HEIC atau TIFF belum bisa dipakai di sini. Pilih foto JPEG.';

test.each([
  ['a text', '\x01\x02\x03', { width: 0, height: 0 }, RUSAK],
  ['a JPEG that was cut off', '\xff\xd8\xff\xe0', BESAR, RUSAK],
  ['a drawing', '<svg xmlns="http://www.w3.org/2000/svg"/>', BESAR, RUSAK],
  ['a HEIC', '\0\0\0\x18ftypheic', { width: 0, height: 0 }, MINTA_JPEG],
  ['a TIFF', 'II*\0', { width: 0, height: 0 }, MINTA_JPEG],
])('%s that cannot be decoded is refused by name, and the others come', async (_, isi, ukuran, pesan) => {
  await pilih('baik.jpg');
  await pilih(
    'buruk.jpg',
    ukuran,
    Uint8Array.from(isi, (huruf) => huruf.charCodeAt(0)),
  );
  const kabar: string[] = [];
  const foto = await pickMultiplePhotosFromGallery(20, (satu) => kabar.push(satu));
  expect(foto).toMatchObject([{ fileName: 'baik.jpg' }]);
  expect(kabar).toEqual([`Foto ke-2 (buruk.jpg) tidak bisa dibuka: ${pesan}`]);
  expect(await files.list(FOLDER)).toEqual([]);
});

test('what is transparent in a picture turns white, and not black', async () => {
  const PNG = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAQAAAC1HAwCAAAAC0lEQVR42mNkYAAAAAYAAjCB0C8AAAAASUVORK5CYII=';
  await files.writeBase64(`${FOLDER}a.png`, PNG);
  const { colorAt } = await inspectPicture(await diAtasPutih(`${FOLDER}a.png`));
  expect(colorAt(0, 0)).toEqual([255, 255, 255]);
});

test.each([
  [new Error('Permission denied, NETWORK down'), /iCloud/],
  [new Error('Different picking in progress'), /Galeri masih terbuka/],
  ['permission denied', /belum diberi akses/],
  [new Error("Failed to write a file 'file:///cache/ImagePicker/a.jpeg'"), /Periksa koneksi/],
  [new Error('write failed: ENOSPC (No space left on device)'), /memori HP penuh/],
  [undefined, /Coba pilih foto lain/],
])('the failure %s gets its message', (gagal, pesan) => {
  expect(pesanGalatGaleri(gagal)).toMatch(pesan);
});

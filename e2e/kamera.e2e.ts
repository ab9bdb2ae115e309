import type { Page } from 'playwright-core';

import { until } from '../src/testing/until';
import { cameraPicture } from './support/camera';
import { ambilFoto, bukaKamera, fotoSebelum } from './support/form-eksekusi';
import { journey } from './support/journey';
import { POSITION } from './support/phone';
import { fileOfImage, hasStamp, jpegFile, pickFiles, temporaryFiles, withExifPosition } from './support/photo';
import { press } from './support/steps';

const pointOfForm = async (page: Page) => ({
  latitude: Number(await page.getByLabel('Latitude').inputValue()),
  longitude: Number(await page.getByLabel('Longitude').inputValue()),
});

journey(
  'a photo is taken and stamped, and picked from the gallery somewhere else it gives back where it was taken',
  async (walk) => {
    const { page, context } = walk;
    const recogniserFiles: string[] = [];
    context.on('request', (request) => request.url().includes('/@ocr/large/') && recogniserFiles.push(request.url()));
    await page.goto('/eksekusi-row/create');

    await ambilFoto(page);
    const stamped = await fileOfImage(fotoSebelum(page));
    expect(await hasStamp(page, await cameraPicture())).toBe(false);
    expect(await hasStamp(page, stamped.buffer)).toBe(true);
    await press(page, 'Hapus Foto Sebelum');
    expect(recogniserFiles).toEqual([]);

    await context.setGeolocation({ latitude: -0.9, longitude: 122.9, accuracy: 5 });
    await bukaKamera(page);
    await pickFiles(page, stamped);
    await page.getByText(/^OCR berhasil/).waitFor();

    expect(await pointOfForm(page)).toEqual({ latitude: POSITION.latitude, longitude: POSITION.longitude });
    expect(recogniserFiles).not.toEqual([]);

    // The files of all photos that the form has had go with it.
    expect(await temporaryFiles(page)).not.toEqual([]);
    await press(page, 'Kembali');
    await press(page, 'Buang');
    await until(async () => (await temporaryFiles(page)).length === 0);
  },
  { as: 'HAR_ROW', at: null, permissions: ['camera', 'geolocation'], optimise: true },
);

journey(
  'with a denied camera, a file that is no picture is refused, and a photo from the gallery brings its EXIF position',
  async (walk) => {
    const { page } = walk;
    await bukaKamera(page);
    await page.getByText(/Akses kamera sudah ditolak/).waitFor();

    await pickFiles(page, jpegFile(Buffer.from('Bukan gambar.')));
    await page.getByText('Foto tidak bisa dibuka: berkas yang dipilih bukan gambar, atau rusak.').waitFor();
    await press(page, 'OK');

    const taken = { latitude: -1.031118, longitude: 122.411907 };
    await pickFiles(page, jpegFile(withExifPosition(await cameraPicture(), taken)));
    await page.getByText('Koordinat dari EXIF foto').waitFor();
    expect(await pointOfForm(page)).toEqual(taken);
  },
  { as: 'HAR_ROW', at: '/eksekusi-row/create', permissions: ['geolocation'] },
);

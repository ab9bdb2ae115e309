import type { Page } from 'playwright-core';

import { pilihOpsi } from './form-eksekusi';
import { pilihGardu } from './form-pemeliharaan';
import { pilihSegmen } from './form-pengukuran';
import { takePhoto } from './photo';
import { press } from './steps';

/** Takes a photo into the place whose empty tile says this. */
export async function fotoTemuan(page: Page, ajakan: string, terisi: RegExp): Promise<void> {
  await press(page, ajakan);
  await takePhoto(page);
  await page.getByRole('button', { name: terisi }).first().waitFor();
}

/** A hot spot on a substation: measured, with a photo of each kind. */
export async function isiTemuanGardu(page: Page): Promise<void> {
  await pilihSegmen(page, 'Tier 2 · Alat ukur');
  await fotoTemuan(page, 'Ambil foto kondisi awal', /^Lihat Foto kondisi/);
  await pilihGardu(page);
  await page.getByRole('checkbox', { name: 'Thermovision' }).tap();
  await pilihOpsi(page, 'Titik ukur', 'Isolator');
  await page.getByRole('textbox', { name: /^Suhu titik/ }).fill('92,5');
  await fotoTemuan(page, 'Tambah foto (kamera atau galeri)', /^Perbesar foto/);
  await fotoTemuan(page, 'Ambil foto eviden', /^Lihat Foto eviden/);
}

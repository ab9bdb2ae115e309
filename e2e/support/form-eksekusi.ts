import type { Page } from 'playwright-core';

import { takePhoto } from './photo';
import { press } from './steps';

const slotKosong = (page: Page) => page.getByRole('button', { name: /^Tap untuk ambil foto/ }).first();

/** Opens the camera of the first empty slot. */
export const bukaKamera = (page: Page) => slotKosong(page).tap();

/** Takes a photo with the camera into the first empty slot, and waits until the form has it with its stamp. */
export async function ambilFoto(page: Page): Promise<void> {
  const terisi = page.getByRole('button', { name: /^Lihat Foto/ });
  await slotKosong(page).waitFor();
  const sebelumnya = await terisi.count();
  await bukaKamera(page);
  await takePhoto(page);
  await terisi.nth(sebelumnya).waitFor();
  await page.getByText('Menstempel foto…').first().waitFor({ state: 'hidden' });
}

export const fotoSebelum = (page: Page) =>
  page
    .getByRole('button', { name: /^Lihat Foto Sebelum/ })
    .locator('img')
    .last();

/** Opens the picker of a row and takes an option; without a name, the first. */
export async function pilihOpsi(page: Page, baris: string, opsi?: string): Promise<void> {
  await press(page, new RegExp(`^${baris}`));
  const lembar = page
    .getByRole('dialog')
    .filter({ hasText: /\d+ opsi/ })
    .last();
  await (
    opsi ? lembar.getByRole('button', { name: opsi, exact: true }) : lembar.locator('[aria-pressed]').first()
  ).tap();
  await lembar.waitFor({ state: 'hidden' });
}

/** Fills in all that a new ROW or P0 report needs beside its photos, as an officer of one ULP. */
export async function isiEksekusi(page: Page): Promise<void> {
  await press(page, 'Pilih manual');
  for (const baris of ['Penyulang', 'Zona', 'Segmen']) await pilihOpsi(page, baris);
  await pilihOpsi(page, 'Jenis Pohon', 'Mangga');
  await page.getByRole('checkbox', { name: 'Cuaca Cerah' }).tap();
}

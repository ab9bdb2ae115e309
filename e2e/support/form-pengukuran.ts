import type { Locator, Page } from 'playwright-core';

import { jpegFile, pickFiles, takePhoto } from './photo';
import { press } from './steps';

export const LABEL_FASE = ['Fasa R', 'Fasa S', 'Fasa T', 'Netral (N)', 'Fasa-Fasa (FF)', 'Fasa-Netral (FN)'];

export const pilihSegmen = (page: Page, name: string) => page.getByRole('radio', { name, exact: true }).tap();

/** One reading's field. `set` is "Jurusan 2", "Sebelum" or "Jurusan 2 sesudah"; a measurement's busbar has no name. */
export function kolomBacaan(page: Page, set: string | null, posisi: number): Locator {
  const name = [set, LABEL_FASE[posisi]].filter(Boolean).join(' · ');
  return page.getByRole('textbox', { name, exact: true });
}

/** Types one set of readings, in the order R, S, T, N, FF, FN. */
export async function isiBacaan(page: Page, set: string | null, nilai: readonly (string | number)[]): Promise<void> {
  for (const [posisi, teks] of nilai.entries()) await kolomBacaan(page, set, posisi).fill(String(teks));
}

/** Fills the photo slot of one reading, such as "J1 · FASA R": with the camera, unless `ambil` does it otherwise. */
export async function fotoBacaan(page: Page, badge: string, ambil = takePhoto): Promise<void> {
  await press(page, `Ambil foto ${badge}`);
  await ambil(page);
  await page.getByRole('button', { name: `Lihat foto ${badge}`, exact: true }).waitFor();
  await page.getByLabel('Menstempel foto…').waitFor({ state: 'hidden' });
}

/** In the open camera: picks a small picture of one plain colour from the gallery, which is quicker than a photo. */
export async function pilihFotoPolos(page: Page, warna: string): Promise<void> {
  const gambar = await page.evaluate((fillStyle) => {
    const kanvas = Object.assign(document.createElement('canvas'), { width: 90, height: 120 });
    Object.assign(kanvas.getContext('2d')!, { fillStyle }).fillRect(0, 0, 90, 120);
    return kanvas.toDataURL('image/jpeg').split(',')[1]!;
  }, warna);
  await pickFiles(page, jpegFile(Buffer.from(gambar, 'base64')));
}

import type { Page } from 'playwright-core';

import { takePhoto } from './photo';
import { press } from './steps';

export const LABEL_FASE = ['Fasa R', 'Fasa S', 'Fasa T', 'Netral (N)', 'Fasa-Fasa (FF)', 'Fasa-Netral (FN)'];

export const pilihSegmen = (page: Page, name: string) => page.getByRole('radio', { name, exact: true }).tap();

/** Types one set of readings, in the order R, S, T, N, FF, FN. Without a name it is the busbar's. */
export async function isiBacaan(page: Page, nilai: readonly string[], nama?: string): Promise<void> {
  for (const [posisi, teks] of nilai.entries()) {
    const name = [nama, LABEL_FASE[posisi]].filter(Boolean).join(' · ');
    await page.getByRole('textbox', { name, exact: true }).fill(teks);
  }
}

/** Fills the photo slot of one reading, such as "J1 · FASA R": with the camera, unless `ambil` does it otherwise. */
export async function fotoBacaan(page: Page, badge: string, ambil = takePhoto): Promise<void> {
  await press(page, `Ambil foto ${badge}`);
  await ambil(page);
  await page.getByRole('button', { name: `Lihat foto ${badge}`, exact: true }).waitFor();
  await page.getByLabel('Menstempel foto…').waitFor({ state: 'hidden' });
}

import type { Page } from 'playwright-core';

import type { StandIn } from '../../server';
import { takePhoto } from './photo';
import { press } from './steps';

interface Tiang {
  latitude: number | null;
  longitude: number | null;
}

/** A pole on the line that the patrol of today has come to last. */
export function tiangSesi({ state }: StandIn): Tiang {
  const sesi = [...state.inspeksiRutin.values()].find(({ status }) => status === 'AKTIF')!;
  return state.jaringan.tiang.get(sesi.hasil.at(-1)!.tiangId!)!;
}

/** Puts the officer beside a pole. */
export const berdiriDiTiang = (page: Page, { latitude, longitude }: Tiang) =>
  page.context().setGeolocation({ latitude: latitude!, longitude: longitude!, accuracy: 5 });

/** Takes the photo of the checked point, and waits for its stamp. */
export async function ambilFotoHasil(page: Page): Promise<void> {
  await press(page, 'Ambil foto hasil inspeksi');
  await takePhoto(page);
  await page.getByText(/^Diambil /).waitFor({ timeout: 30_000 });
}

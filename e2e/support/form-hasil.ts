import type { Page } from 'playwright-core';

import type { StandIn } from '../../server';
import { takePhoto } from './photo';
import { press } from './steps';

interface Tiang {
  latitude: number | null;
  longitude: number | null;
}

/** The patrol that an officer is on today. */
export const sesiBerjalan = ({ state }: StandIn) =>
  [...state.inspeksiRutin.values()].find(({ status }) => status === 'AKTIF')!;

/** A pole on the line that this patrol has come to last. */
export const tiangSesi = (server: StandIn): Tiang =>
  server.state.jaringan.tiang.get(sesiBerjalan(server).hasil.at(-1)!.tiangId!)!;

/** Puts the officer beside a pole. */
export const berdiriDiTiang = (page: Page, { latitude, longitude }: Tiang) =>
  page.context().setGeolocation({ latitude: latitude!, longitude: longitude!, accuracy: 5 });

/** Takes the photo of the checked point, and waits for its stamp. */
export async function ambilFotoHasil(page: Page): Promise<void> {
  await press(page, 'Ambil foto hasil inspeksi');
  await takePhoto(page);
  await page.getByText(/^Diambil /).waitFor({ timeout: 30_000 });
}

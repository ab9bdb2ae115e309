import type { Page } from 'playwright-core';

import type { StandIn } from '../../server';
import { pilihOpsi } from './form-eksekusi';
import { mulaiMaterial, mulaiPekerjaan, potret } from './form-pemeliharaan';
import { press } from './steps';

/** The demo finding that was handed to the construction crew. */
export const temuanKonstruksi = (server: StandIn) =>
  [...server.state.temuan.values()].find(({ delegatedToRole }) => delegatedToRole === 'HAR_KONSTRUKSI')!;

/** A whole report of a line's maintenance, as an officer of one ULP. */
export async function isiJtmr(page: Page): Promise<void> {
  await potret(page, 'Foto Sebelum');
  await press(page, 'Pilih manual');
  for (const baris of ['Penyulang', 'Zona', 'Segmen']) await pilihOpsi(page, baris);
  await mulaiPekerjaan(page, 'Bending wire');
  await press(page, 'Simpan item');
  await mulaiMaterial(page, 'Isolator tumpu');
  await press(page, 'Simpan material');
  await potret(page, 'Foto Sesudah');
}

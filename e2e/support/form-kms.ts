import type { Page } from 'playwright-core';

import { pilihOpsi } from './form-eksekusi';
import { press } from './steps';

/** Fills in a realised KMS report over two segments, as the team lead of one ULP. */
export async function isiKms(page: Page): Promise<void> {
  await page.getByText('Realisasi', { exact: true }).tap();
  for (const baris of ['Penyulang', 'Zona', 'Segmen']) await pilihOpsi(page, baris);
  await press(page, 'Tambah segmen');
  for (const baris of ['Penyulang', 'Zona']) await pilihOpsi(page, baris);
  await pilihOpsi(page, 'Segmen', 'Sekolah Kenari');
  await page.getByRole('textbox', { name: 'Rencana' }).fill('2');
  await page.getByRole('textbox', { name: 'Realisasi' }).fill('1,5');
}

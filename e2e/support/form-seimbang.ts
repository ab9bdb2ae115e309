import type { Locator, Page } from 'playwright-core';

import { pilihFotoPolos } from './form-pengukuran';
import { shutter } from './photo';

async function dariGaleri(page: Page, tombol: Locator, nomor: number): Promise<void> {
  await tombol.tap();
  await pilihFotoPolos(page, `hsl(${nomor * 13} 50% 50%)`);
  await shutter(page).waitFor({ state: 'hidden' });
}

/** Gives each empty slot a picture of its own, and each kind of evidence one. */
export async function isiSemuaFoto(page: Page): Promise<void> {
  const kosong = page.getByRole('button', { name: /^Ambil foto / });
  await kosong.first().waitFor();
  for (let sisa = await kosong.count(); sisa > 0; sisa -= 1) {
    await dariGaleri(page, kosong.first(), sisa + 1);
    await kosong.nth(sisa - 1).waitFor({ state: 'detached' });
  }
  for (const [ke, jenis] of ['Gardu', 'Pekerjaan'].entries()) {
    await dariGaleri(page, page.getByRole('button', { name: 'Tambah Foto' }).nth(ke), ke);
    await page.getByRole('button', { name: `Lihat Eviden ${jenis} 1` }).waitFor();
  }
}

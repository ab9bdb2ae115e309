import type { Locator, Page } from 'playwright-core';

import { LABEL_FASE } from './form-pengukuran';
import { jpegFile, pickFiles, shutter } from './photo';

/** One reading's field. `set` is "Sebelum", or "Jurusan 2 sesudah". */
export const kolomBacaan = (page: Page, set: string, ke: number) =>
  page.getByRole('textbox', { name: `${set} · ${LABEL_FASE[ke]}`, exact: true });

/** Types R, S, T, N, FF and FN. */
export async function isiBacaan(page: Page, set: string, nilai: readonly number[]): Promise<void> {
  for (const [ke, angka] of nilai.entries()) await kolomBacaan(page, set, ke).fill(String(angka));
}

async function dariGaleri(page: Page, tombol: Locator, nomor: number): Promise<void> {
  const gambar = await page.evaluate((rona) => {
    const kanvas = Object.assign(document.createElement('canvas'), { width: 90, height: 120 });
    Object.assign(kanvas.getContext('2d')!, { fillStyle: `hsl(${rona} 50% 50%)` }).fillRect(0, 0, 90, 120);
    return kanvas.toDataURL('image/jpeg').split(',')[1]!;
  }, nomor * 13);
  await tombol.tap();
  await pickFiles(page, jpegFile(Buffer.from(gambar, 'base64')));
  await shutter(page).waitFor({ state: 'hidden' });
}

/** Gives each empty slot a picture of its own, and each kind of evidence one. They come from the gallery, which is quicker. */
export async function isiSemuaFoto(page: Page): Promise<void> {
  const kosong = page.getByRole('button', { name: /^Ambil foto / });
  for (let sisa = await kosong.count(); sisa > 0; sisa -= 1) {
    await dariGaleri(page, kosong.first(), sisa + 1);
    await kosong.nth(sisa - 1).waitFor({ state: 'detached' });
  }
  for (const [ke, jenis] of ['Gardu', 'Pekerjaan'].entries()) {
    await dariGaleri(page, page.getByRole('button', { name: 'Tambah Foto' }).nth(ke), ke);
    await page.getByRole('button', { name: `Lihat Eviden ${jenis} 1` }).waitFor();
  }
}

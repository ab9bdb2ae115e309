import type { Locator, Page } from 'playwright-core';

import type { StandIn } from '../../server';
import type { Gardu } from '../../server/features/gardu/gardu';
import { pilihFotoPolos } from './form-pengukuran';
import { shutter, takePhoto } from './photo';
import { press } from './steps';

/** A substation of the demo accounts' unit, with fuse cut-outs. */
export const garduInspeksi = (server: StandIn): Gardu =>
  [...server.state.gardu.values()].find(({ ulp, jenis }) => ulp === 'Lawaro Kota' && jenis === 'Portal')!;

/** Puts the officer beside a substation. */
export const berdiriDi = (page: Page, { latitude, longitude }: Gardu) =>
  page.context().setGeolocation({ latitude: latitude!, longitude: longitude!, accuracy: 6 });

/** Takes a substation from the suggestions around the officer. */
export const pilihTerdekat = (page: Page, { kodeGardu }: Gardu) => page.getByText(kodeGardu, { exact: true }).tap();

export const komponen = (page: Page, label: string): Locator => page.getByRole('group', { name: label, exact: true });

/** Marks a component, and photographs it. */
export async function nilai(page: Page, label: string, kondisi: 'Baik' | 'Temuan'): Promise<void> {
  const baris = komponen(page, label);
  await baris.getByRole('radio', { name: kondisi, exact: true }).tap();
  await baris.getByRole('button', { name: `Ambil foto ${label}` }).tap();
  await takePhoto(page);
  await baris.getByRole('button', { name: 'Perbesar foto' }).waitFor();
  await baris.getByText('Menstempel koordinat & waktu…').waitFor({ state: 'hidden' });
}

/** Adds the first kind of finding that the component offers. */
export async function tambahTemuan(page: Page, label: string): Promise<void> {
  const baris = komponen(page, label);
  const cari = baris.getByPlaceholder('Cari jenis temuan…');
  await cari.tap();
  await baris.locator('[role="button"]').filter({ hasText: label }).last().tap();
  await baris.getByRole('button', { name: 'Hapus item 1' }).waitFor();
}

/** On tier 2: leaves only one component ticked, and measures its temperature. */
export async function ukurSaja(page: Page, label: string, suhu: string): Promise<void> {
  for (const lain of ['Gardu', 'FCO', 'Arrester', 'Trafo', 'PHB-TR']) {
    if (lain !== label) await page.getByRole('checkbox', { name: `${lain} ada`, exact: true }).tap();
  }
  const baris = komponen(page, label);
  await baris.getByRole('checkbox', { name: 'Thermovision' }).tap();
  await baris.getByLabel('Suhu titik').fill(suhu);
}

/** Adds a photo of the instrument, from the gallery: each shot of the fake camera is the same, and would count once. */
export async function fotoAlat(page: Page, warna: string): Promise<void> {
  const foto = page.getByRole('button', { name: 'Perbesar foto' });
  const sebelumnya = await foto.count();
  await press(page, 'Tambah foto (kamera atau galeri)');
  await pilihFotoPolos(page, warna);
  await shutter(page).waitFor({ state: 'hidden' });
  await foto.nth(sebelumnya).waitFor();
}

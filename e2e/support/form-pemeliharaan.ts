import type { Locator, Page } from 'playwright-core';

import { takePhoto } from './photo';
import { press } from './steps';

const tombol = (induk: Locator, name: string | RegExp) => induk.getByRole('button', { name, exact: true });

/** The open row of a form's list, such as "ITEM #1". */
export const barisForm = (page: Page, judul: string) => page.getByRole('group', { name: judul, exact: true });

/** Finds the item of an open row by its search, and gives it an amount of 2. */
export async function isiBaris(page: Page, { judul, nama }: { judul: string; nama: string }) {
  const baris = barisForm(page, judul);
  const cari = baris.getByPlaceholder(/^Cari /);
  // Unlike typing, a tap waits until nothing covers the field.
  await cari.tap();
  await cari.fill(nama);
  await tombol(baris, new RegExp(`^${nama}`))
    .first()
    .tap();
  await baris.getByLabel('Jumlah', { exact: true }).fill('2');
}

/** Adds the first row of a list, fills it in and leaves it open. */
async function mulaiBaris(page: Page, { kosong, ...baris }: { kosong: string; judul: string; nama: string }) {
  await tombol(page.getByText(kosong).locator('../..'), 'Tambah').tap();
  await isiBaris(page, baris);
}

export const mulaiPekerjaan = (page: Page, nama: string) =>
  mulaiBaris(page, { kosong: 'Belum ada item pekerjaan', judul: 'ITEM #1', nama });

export const mulaiMaterial = (page: Page, nama: string) =>
  mulaiBaris(page, { kosong: 'Belum ada material', judul: 'MATERIAL #1', nama });

/** Takes the first substation of the register's search. */
export async function pilihGardu(page: Page): Promise<void> {
  await press(page, /^Cari gardu/);
  const lembar = page.getByRole('dialog').filter({ hasText: /Pilih (Aset )?Gardu/ });
  await tombol(lembar, /LWK\d{4}/)
    .first()
    .tap();
  await lembar.waitFor({ state: 'hidden' });
}

/** Takes a photo into the empty list with this label, the first one on the page or in the row. */
export async function potret(page: Page, label: string, baris?: Locator): Promise<void> {
  const kolom = (baris ?? page).getByText(label, { exact: true }).first().locator('../..');
  await tombol(kolom, `Tap untuk ambil foto: ${label}`).tap();
  await takePhoto(page);
  await tombol(kolom, `Lihat ${label} 1`).waitFor();
}

/** Adds an evidence row of a substation's maintenance, with one photo. */
export async function tambahEviden(page: Page, { nomor, jenis, foto }: { nomor: number; jenis: string; foto: string }) {
  await press(page, 'Tambah Eviden');
  const baris = barisForm(page, `EVIDEN #${nomor}`);
  await baris.getByText('Pilih Jenis...').tap();
  const lembar = page.getByRole('dialog').filter({ hasText: `Jenis Eviden #${nomor}` });
  await tombol(lembar, jenis).tap();
  await lembar.waitFor({ state: 'hidden' });
  await potret(page, foto, baris);
}

/** All that a substation's maintenance needs, and a material. */
export async function isiPemeliharaanGardu(page: Page): Promise<void> {
  await pilihGardu(page);
  await mulaiPekerjaan(page, 'NH fuse');
  await press(page, 'Simpan item');
  await mulaiMaterial(page, 'NH fuse 160 A');
  await press(page, 'Simpan material');
  await potret(page, 'Foto Sebelum');
  await potret(page, 'Foto Sesudah');
}

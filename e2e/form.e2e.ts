import type { Page } from 'playwright-core';

import { cameraPicture } from './support/camera';
import { pilihOpsi } from './support/form-eksekusi';
import { openDrafts } from './support/home';
import { sampai } from './support/jalan-laporan';
import { journey } from './support/journey';
import { jpegFile, pickFiles, withExifPosition } from './support/photo';
import { browserBack, press } from './support/steps';

async function pilihDariGaleri(page: Page, latitude: number): Promise<void> {
  const gambar = withExifPosition(await cameraPicture(), { latitude, longitude: 122.7 });
  await page
    .getByRole('button', { name: /^Tap untuk ambil foto/ })
    .first()
    .tap();
  await pickFiles(page, jpegFile(gambar));
  await page.getByText(`✓ GPS: ${latitude.toFixed(5)}`).waitFor();
}

async function bukaForm(page: Page): Promise<void> {
  await press(page, 'Buat baru');
  await page.waitForURL('/eksekusi-p0/create');
}

/** The browser's own way back asks too: once the officer stays, and once he throws the input away. */
async function keluarLewatPeramban(page: Page): Promise<void> {
  const catatan = page.getByRole('textbox', { name: 'Catatan' });
  await catatan.fill('dekat parit');
  await browserBack(page);
  await press(page, 'Lanjut isi');
  expect(await catatan.inputValue()).toBe('dekat parit');
  await page.waitForURL('/eksekusi-p0/create');

  await browserBack(page);
  await press(page, 'Buang');
  await catatan.waitFor({ state: 'hidden' });
  await page.waitForURL('/eksekusi-p0');
}

async function cariSegmen(page: Page): Promise<void> {
  const kotak = page.getByPlaceholder(/^Cari segmen/);
  await kotak.fill('anggrek');
  // The form scrolls the box up under its header, and a press during that scroll would be cancelled.
  await page.waitForFunction((input) => input.getBoundingClientRect().top < 100, await kotak.elementHandle());
  // A slow click takes the focus from the box before it lands.
  await page
    .getByRole('button', { name: /^Jl. Merdeka.*Anggrek/ })
    .first()
    .click({ delay: 300 });
}

journey(
  'a form asks before it is left, needs no camera or position, is kept as a draft, and is sent after a restart',
  async ({ page, server }) => {
    await bukaForm(page);
    await keluarLewatPeramban(page);

    await bukaForm(page);
    await page.getByText(/^GPS gagal: /).waitFor();

    await page.getByRole('button', { name: /\d{4}$/ }).click();
    await page.locator('input[type=date]').fill('2999-01-01', { force: true });
    await page.locator('input[type=date]').fill('2026-01-05', { force: true });
    await page.getByText('Senin, 5 Januari 2026').waitFor();

    await pilihDariGaleri(page, -0.81);
    await page.getByText('Koordinat dari EXIF foto').waitFor();
    await page.getByLabel('Latitude').fill('-0,875');
    await cariSegmen(page);
    await pilihOpsi(page, 'Jenis Pohon', 'Mangga');
    await page.getByRole('button', { name: 'Tambah' }).click();
    await page.getByRole('checkbox', { name: 'Luar Kota' }).click();
    await press(page, 'Simpan & Kirim');
    await page.getByText('Foto sesudah wajib diisi').waitFor();
    await press(page, 'Simpan Draft');
    await press(page, 'OK');
    await page.waitForURL('/eksekusi-p0');

    const draftId = await page.evaluate(() => /"id":"(d_\w+)"/.exec(Object.values(localStorage).join())![1]);
    await page.goto(`/eksekusi-p0/create?draftId=${draftId}`);
    await page.getByRole('button', { name: 'Lihat Foto Sebelum' }).waitFor();
    await pilihDariGaleri(page, -0.82);
    await page.getByRole('button', { name: 'Simpan & Kirim' }).dblclick();
    await page.getByText('Laporan berhasil dibuat').waitFor();

    // Opened before the server has the report, its detail would be answered 404, which a browser logs as an error.
    const terkirim = () =>
      [...server.state.laporan['eksekusi-p0'].values()].filter(({ latitude }) => latitude === -0.875);
    await sampai(() => server.ledger.photos.filter(({ group }) => group !== 'collage').length >= 2);
    expect(terkirim()).toMatchObject([
      { status: 'PENDING', tanggal: '2026-01-05', penyulang: 'Anggrek', subUlp: 'Lawaro Utara', jumlah: 2 },
    ]);
    await press(page, 'Lihat detail');
    await page.getByText('2 pohon').waitFor();
  },
  { as: 'YANTEK', at: '/eksekusi-p0' },
);

journey(
  'what stood in a form is among the drafts when the browser has ended its page without asking',
  async ({ context, page }) => {
    const catatan = (di: Page) => di.getByRole('textbox', { name: 'Catatan' });
    await bukaForm(page);
    await catatan(page).fill('dekat parit');
    await page.waitForFunction(() => Object.values(localStorage).join().includes('dekat parit'));
    await page.close();

    const lagi = await context.newPage();
    await lagi.goto('/');
    await openDrafts(lagi, 1);
    await press(lagi, /^Buka draft/);
    await lagi.waitForFunction((kolom) => (kolom as HTMLTextAreaElement).value, await catatan(lagi).elementHandle());
    expect(await catatan(lagi).inputValue()).toBe('dekat parit');
  },
  { as: 'YANTEK', at: '/eksekusi-p0' },
);

/*
 * Drives the app in a browser against a demo server and compares what its screens show with each
 * other and with that server's state. The first journey counts late items in the summary and again
 * in the lists behind it, then keeps one ULP's sentence and looks for it in a new page without a
 * signal. The second changes plans through a team lead's pages, reads the outcome in
 * `server.state.rencana`, and follows one plan to a second phone.
 */
import type { Page } from 'playwright-core';

import { HARI, tanggalWita } from '../server/demo/waktu';
import { sampai } from './support/jalan-laporan';
import { journey } from './support/journey';
import { browserBack, press, storedFiles, untilStored } from './support/steps';

/** The sheet of the last choice may still be sliding out, with an option of the same name. */
async function gantiUlp(page: Page, dari: string, ke: string): Promise<void> {
  await page.getByTestId('header-kaca').getByRole('button', { name: dari }).tap();
  await page.getByRole('dialog').getByRole('button', { name: ke }).tap();
}

/** How many tasks of the open tab are late, which each unit's row says last. */
async function jumlahTelat(page: Page): Promise<number> {
  const unit = page.getByRole('button', { name: /^Saring ULP / });
  // `evaluateAll` takes the rows that are there at that moment and doesn't wait, so a list not
  // drawn yet would count as 0.
  await unit.first().waitFor();
  // A row whose last element is missing or holds no number adds 0: rows ending in `3`, nothing and
  // `2` give 5.
  return unit.evaluateAll((semua) =>
    semua.reduce((jumlah, satu) => jumlah + (Number(satu.lastElementChild?.textContent) || 0), 0),
  );
}

journey(
  'a leader narrows the summary to one ULP and follows an item to its list; without a signal its copy shows',
  async ({ server, context, page }) => {
    server.fail({ path: '/api/gangguan', times: 1, how: { status: 404 } });
    await page.goto('/ringkasan');
    await untilStored(page);
    await page.getByText('Sebagian data gagal dimuat: Gangguan.').waitFor();
    const terlambat = page.getByRole('button', { name: /^Kritis: \d+ Work Order lewat tenggat$/ });
    const jumlah = Number(/\d+/.exec((await terlambat.getAttribute('aria-label'))!)![0]);
    await terlambat.tap();
    const telat = [];
    for (const kelompok of [/^Gardu/, /^Jaringan/]) {
      await page.getByRole('tab', { name: kelompok }).tap();
      // Until this tab is the selected one, the rows of the tab before it could be counted in its
      // place.
      await page.getByRole('tab', { name: kelompok, selected: true }).waitFor();
      telat.push(await jumlahTelat(page));
    }
    expect(Math.min(...telat)).toBeGreaterThan(0);
    expect(telat[0]! + telat[1]!).toBe(jumlah);
    await browserBack(page);
    const kalimat = page.getByText(/^Temuan .* terselesaikan/);
    const seluruhWilayah = await kalimat.innerText();
    await gantiUlp(page, 'Semua ULP', 'Tompeha');
    // `kalimat` matches the sentence of either choice. Reading it before the old one is gone could
    // keep the whole area's figures as those of the ULP.
    await page.getByText(seluruhWilayah).waitFor({ state: 'detached' });
    const satuUlp = await kalimat.innerText();
    // An answer is copied to the phone once it is drawn.
    const tersalin = async () => (await storedFiles(page)).some((alamat) => /\/ringkasan\/.*Tompeha/i.test(alamat));
    while (!(await tersalin())) await page.waitForTimeout(100);
    await page.close();

    await context.setOffline(true);
    const lagi = await context.newPage();
    await lagi.goto('/ringkasan');
    await lagi.getByText(/^Tanpa koneksi\. Data per /).waitFor();
    await gantiUlp(lagi, 'Semua ULP', 'Tompeha');
    await lagi.getByText(satuUlp).waitFor();
    // This ULP was not chosen while there was a signal, so the page has to say that it can't load,
    // and not leave Tompeha's figures there.
    await gantiUlp(lagi, 'Tompeha', 'Batulengi');
    await lagi.getByText('Ringkasan belum bisa dimuat').waitFor();
  },
  { as: 'TL_UP3', at: null, refusals: true },
);

const dalamHari = (hari: number) => tanggalWita(Date.now() + hari * HARI);

journey(
  'a plan that a team lead makes and changes reaches the crew, whose points lead to a report',
  async ({ server, page, secondPhone }) => {
    const rencana = () => [...server.state.rencana.values()].find(({ task }) => task.startsWith('Ganti arrester'));
    const hariIni = { tanggalMulai: dalamHari(0), tanggalSelesai: dalamHari(0) };
    const tempat = { up3: 'Lawaro', ulp: 'Lawaro Kota', pekerjaan: 'KONSTRUKSI' };
    const [contoh] = server.state.rencana.values();
    // The later spreads win: this copy keeps the other fields of the first plan, but runs today
    // and in Lawaro Kota. It has to be there before the page loads its list.
    server.state.rencana.set('lama', { ...contoh!, ...hariIni, ...tempat, id: 'lama', task: 'Pangkas pagar' });
    await page.goto('/rencana');
    await untilStored(page);
    await press(page, 'Tambah rencana');
    await press(page, /^Jenis pekerjaan/);
    await press(page, 'Konstruksi');
    await page.getByLabel('Tim', { exact: true }).fill('YANTEK PAGI');
    await page
      .getByRole('button', { name: /\d{4}$/ })
      .last()
      .tap();
    await page.locator('input[type=date]').fill(dalamHari(2), { force: true });
    await page.getByLabel('Task').fill('Ganti arrester');
    await press(page, 'Simpan');
    await press(page, 'OK');
    // Neither the start nor the ULP was filled in above, so the form has to supply both. The date
    // typed there moves the end, to two days from today.
    expect(rencana()).toMatchObject({ tanggalMulai: dalamHari(0), tanggalSelesai: dalamHari(2), ulp: 'Lawaro Kota' });

    await press(page, /^Ganti Arrester/);
    await press(page, 'Ubah');
    await page.getByLabel('Task').fill('Ganti arrester gardu');
    await press(page, 'Simpan');
    await press(page, 'OK');
    await press(page, /^Pangkas Pagar/);
    await press(page, 'Hapus');
    await page.getByRole('alertdialog').getByRole('button', { name: 'Hapus' }).tap();
    await sampai(() => !server.state.rencana.has('lama'));

    const petugas = await secondPhone('YANTEK');
    await petugas.goto('/ringkasan');
    await petugas.getByRole('tab', { name: 'Rencana tim' }).tap();
    await petugas.getByText(/Ganti arrester gardu$/).waitFor();
    await press(petugas, /^Poin bulan ini/);
    await press(petugas, /^Peringkat \d+, Hadi Saputra/);
    await petugas
      .getByRole('button', { name: /^(PANGKAS|TEBANG) P0-/ })
      .first()
      .tap();
    await petugas.waitForURL(/\/eksekusi-p0\/.+/);
  },
  { as: 'TL_ULP', at: null },
);

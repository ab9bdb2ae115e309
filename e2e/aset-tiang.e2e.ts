/*
 * Takes a team lead through the pole assets in two journeys. One follows the links between assets
 * to a pole that is in use, where deleting ends in a refusal. The other takes a single pole from
 * its creation on the map to its deletion, and compares the screen with the server's own
 * collection of poles.
 */
import type { Page } from 'playwright-core';

import { openAssets } from './support/home';
import { sampai } from './support/jalan-laporan';
import { journey } from './support/journey';
import { leadTo } from './support/router';
import { press } from './support/steps';

const teks = (page: Page, isi: string | RegExp) => page.getByText(isi).filter({ visible: true }).first().waitFor();
const rekap = (page: Page) => page.getByRole('tab', { name: 'Rekap Data' }).filter({ visible: true }).tap();
const judul = (page: Page, name: string | RegExp) =>
  page.getByRole('heading', { name }).filter({ visible: true }).waitFor();

journey(
  'a team lead goes from a feeder to its segment, and from a recloser to its pole, which can’t be deleted',
  async ({ page }) => {
    await openAssets(page, 'Aset Penyulang');
    await rekap(page);
    await press(page, /^Anggrek Sebagian/);
    await page.getByRole('button', { name: 'Buka aset JTM segmen Sekolah Kenari' }).first().tap();
    await judul(page, /^Segmen Sekolah Kenari/);

    await leadTo(page, '/aset-peralatan');
    await page.getByPlaceholder(/^Cari nama/).fill('recloser');
    await page
      .getByRole('button', { name: /^RECLOSER/ })
      .first()
      .tap();
    await press(page, /^Tiang /);
    await teks(page, /memakai tiang ini$/);
    await press(page, 'Ubah tiang');
    await press(page, 'Hapus Tiang');
    // The refusal comes straight after the first press, without the confirmation that the deletion
    // in the other journey goes through.
    await teks(page, /^Tiang ini masih dipakai/);
  },
  { as: 'TL_ULP' },
);

journey(
  'a team lead adds a pole on the map, corrects it, finds it in the list and deletes it',
  async ({ server, page }) => {
    const { tiang } = server.state.jaringan;
    // The Map is the server's live one and grows with the save, so its size has to be noted first.
    const sebelumnya = tiang.size;
    await openAssets(page, 'Tambah Tiang');
    for (const name of ['Tiang JTR', 'BESI']) await page.getByRole('radio', { name }).tap();
    await press(page, /pilih di peta/i);
    await press(page, 'Pakai Titik Ini');
    await press(page, 'Simpan');
    await judul(page, /^Tiang \d{5} \(JTR\)/);
    // A Map keeps the order of insertion, so the last value is the pole just added. The heading
    // awaited above makes sure that the save is through.
    const baru = [...tiang.values()].at(-1)!;
    expect([tiang.size, baru.kategori, baru.jenis]).toEqual([sebelumnya + 1, 'JTR', 'BESI']);

    await press(page, 'Ubah tiang');
    await page.getByLabel('Ukuran').fill('9/100');
    await press(page, 'Simpan');
    await teks(page, '9/100');

    await leadTo(page, '/aset-tiang');
    await rekap(page);
    await page.getByPlaceholder(/^Cari nomor/).fill(baru.nomorTiang);
    await press(page, new RegExp(`^${baru.nomorTiang}`));
    await press(page, 'Ubah tiang');
    await press(page, 'Hapus Tiang');
    await press(page, 'Hapus');
    // The press can return before the server has handled the request, so this waits on the
    // server's Map instead of checking it once.
    await sampai(() => !tiang.has(baru.id));
    // The detail of the pole is left behind too.
    await page.getByPlaceholder(/^Cari nomor/).waitFor();
  },
  { as: 'TL_ULP', permissions: ['geolocation'] },
);

import type { Page } from 'playwright-core';

import { journey } from './support/journey';
import { pilihPeriode, press } from './support/steps';

const teks = (page: Page, isi: string | RegExp) => page.getByText(isi).filter({ visible: true }).first().waitFor();

journey(
  'a manager reads a feeder’s book down to one outage, and after a loss of signal still has the same page',
  async ({ context, page }) => {
    // A young year has no outages yet.
    await pilihPeriode(page, '2 Tahun');
    await press(page, /^Anggrek/);
    await teks(page, 'Yang menonjol');

    await page.getByRole('tab', { name: 'Per zona' }).tap();
    await press(page, /^Zona 2 3 segmen/);
    await teks(page, /· zona 2 ·/);
    await page.getByRole('tab', { name: 'Gangguan' }).tap();
    await page.getByRole('button', { name: /foto$/ }).first().tap();
    await page.waitForURL(/\/gangguan\/[\w-]+$/);
    await teks(page, /^Waktu kejadian/i);

    await context.setOffline(true);
    await page.close();
    const lagi = await context.newPage();
    await lagi.goto('/buku-penyulang');
    await teks(lagi, /^Tanpa koneksi atau gagal memuat\. Data per/);
    await teks(lagi, /· zona 2 ·/);

    await pilihPeriode(lagi, 'Kemarin');
    await teks(lagi, 'Buku penyulang belum bisa dimuat');
    await context.setOffline(false);
    await teks(lagi, 'Yang menonjol');
  },
  { as: 'MANAGER_UP3', at: '/buku-penyulang' },
);

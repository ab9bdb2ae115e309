import type { Page } from 'playwright-core';

import { openModuleMenu, openReportMenu } from '../support/home';
import { press } from '../support/steps';
import type { Stop } from '../support/tour/stop';

const keTab = (page: Page, nama: RegExp) => page.getByRole('tab', { name: nama }).tap();

/** Starts the app again as if the officer had never answered the invitation. */
async function undangLagi(page: Page): Promise<void> {
  await page.evaluate(() => {
    for (const kunci of Object.keys(localStorage))
      if (kunci.startsWith('dorirur.fokus.diajak.')) localStorage.removeItem(kunci);
  });
  await page.reload();
  await page.getByRole('button', { name: 'Coba mode fokus' }).waitFor();
}

/** A team lead who has accepted the invitation, on the narrowest phone. */
async function pakaiFokus(page: Page): Promise<void> {
  await page.evaluate(() => {
    const awalan = 'dorirur.fokus.diajak.';
    const diajak = Object.keys(localStorage).find((kunci) => kunci.startsWith(awalan))!;
    localStorage.setItem(`dorirur.fokus.${diajak.slice(awalan.length)}`, '1');
  });
  await page.setViewportSize({ width: 360, height: 740 });
  await page.reload();
  await page.getByRole('tab', { name: 'Inspeksi', exact: true }).waitFor();
}

export const stops: Stop[] = [
  { name: 'tawaran peta', address: '/' },
  {
    name: 'antrean eksekutor',
    address: '/',
    prepare: ({ server }) => (server.state.petaOffline = null),
    steps: ({ page }) => page.getByTestId('baris-antrean').nth(1).tap(),
  },
  { name: 'antrean konstruksi', address: '/', role: 'HAR_KONSTRUKSI' },
  { name: 'pengukuran', address: '/', steps: ({ page }) => keTab(page, /^Pengukuran/) },
  { name: 'rekap', address: '/', steps: ({ page }) => keTab(page, /^Rekap/) },
  { name: 'tanpa sinyal', address: '/', offline: true },
  { name: 'menu modul', address: '/', steps: ({ page }) => openModuleMenu(page) },
  { name: 'menu laporan baru', address: '/', steps: ({ page }) => openReportMenu(page) },
  { name: 'filter penyulang', address: '/', steps: ({ page }) => press(page, 'Filter penyulang, zona, segmen') },
  {
    name: 'antrean kosong',
    address: '/',
    role: 'HAR_ROW',
    // The phone may still be taking along a task that it had a moment ago.
    expectedErrors: /status of 404.*\/api\/(work-order|temuan)\//,
    prepare({ server: { state } }) {
      state.workOrder.clear();
      state.temuan.clear();
    },
  },
  { name: 'pemimpin, layar sempit', address: '/', role: 'TL_ULP', alone: true, steps: ({ page }) => pakaiFokus(page) },
  { name: 'ajakan', address: '/', role: 'KOORDINATOR', alone: true, steps: ({ page }) => undangLagi(page) },
];

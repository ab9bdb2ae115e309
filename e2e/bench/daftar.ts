/*
 * Measures the dashboard and the recap of 10,000 reports, once at full processor speed and once
 * four times slower. ukur builds the same run for either speed. Within it each tap is timed until
 * its text shows, then undone without timing, so the rounds start alike; the parts follow on from
 * the screen that the previous one leaves.
 */
import type { Page } from 'playwright-core';

import type { Bench } from '../support/bench/bench';
import { gulirCepat, sampaiDasbor } from '../support/bench/daftar';
import { heapMb, longestTask, median, timeToAnswer } from '../support/bench/measure';
import { press } from '../support/steps';

const DASBOR = { alamat: '/eksekusi-row', angka: '[aria-label="Laporan: 10.000"]' };
const keTab = (page: Page, name: string) => page.getByRole('tab', { name }).tap();

/** With `lambat`, the processor is slowed as for a cheap phone, and the figures have no goal. */
function ukur(lambat: number): Bench['run'] {
  return async (run) => {
    const { context, page, settle } = run;
    const report = (what: string, value: number, goal: number, unit?: string) =>
      run.report({ what, value, unit, goal: lambat === 1 ? goal : undefined });
    // Set before the first load, so that the opening is slowed as well. A rate of 1 leaves the
    // processor as it is.
    await (await context.newCDPSession(page)).send('Emulation.setCPUThrottlingRate', { rate: lambat });

    async function ketuk(what: string, teks: string, tap: () => Promise<unknown>, kembali: () => Promise<unknown>) {
      const waktu = await median(5, async () => {
        const ms = await timeToAnswer(page, tap, teks);
        await settle();
        await kembali();
        // The text has to be gone before the next round, which would otherwise find the old one
        // and end at once.
        await page.waitForFunction((lama) => !document.body.textContent.includes(lama), teks);
        await settle();
        return ms;
      });
      report(what, waktu, 100);
    }
    const lepas = () => press(page, 'Lepas semua');
    const keDasbor = () => keTab(page, 'Dashboard');
    const keRekap = () => keTab(page, 'Rekap Data');

    report("from the server's answer to the dashboard", await median(3, () => sampaiDasbor(run, DASBOR)), 300);
    await settle();
    await ketuk('tap on a figure', 'Eksekusi: Pangkas', () => press(page, /^Pangkas: /), lepas);
    await ketuk('tap on a status', 'Status: Selesai', () => press(page, /^Saring Selesai/), lepas);
    await ketuk(
      'tap on a bar',
      'Waktu: ',
      () =>
        page
          .getByLabel(/^\w+ \d{4}: /)
          .nth(3)
          .tap(),
      lepas,
    );
    await ketuk('change to the recap', 'Semua10.000', keRekap, keDasbor);
    // The measurement before this ended on the dashboard, so the recap has to be opened first for
    // the way back to be timed.
    await keRekap();
    await settle();
    await ketuk('change to the dashboard', 'Hari kerja', keDasbor, keRekap);
    await ketuk(
      'opening the sheet of filters',
      'Terapkan Filter',
      () => press(page, 'Filter'),
      () => press(page, 'Terapkan Filter'),
    );

    // Filled from within the measured action, so that a single scroll gives both the longest task
    // and the empty frames.
    let kosong = 0;
    const terpanjang = await longestTask(page, async () => (kosong = await gulirCepat(page)));
    report('longest task while scrolling', terpanjang, 50);
    report('empty frames while scrolling', kosong, 0, 'of 240');
    report('heap', await heapMb(page), 150, 'MB');
  };
}

const BESAR = { role: 'ADMIN', server: { jumlahLaporan: 10_000 } } as const;

export const benches: Bench[] = [
  { ...BESAR, name: 'dashboard and recap, 10,000 reports', run: ukur(1) },
  { ...BESAR, name: 'dashboard and recap, 10,000 reports, on a processor four times slower', run: ukur(4) },
];

/*
 * Measures the home screen with 10,000 reports and 10,000 substations, in one run on one page. The
 * order matters: the layer of substations is switched on before the filters are timed, and each
 * sheet is closed before the next part begins. At the end another screen covers the map, and the
 * work that still goes on is counted.
 */
import type { Page } from 'playwright-core';

import type { Bench } from '../support/bench/bench';
import { longestTask, median, scriptTime, timeToOpen, unrecorded } from '../support/bench/measure';
import { closeSheet, openSearch, pressOnMap, switchLayers, untilMapDrawn } from '../support/peta-beranda';
import { press } from '../support/steps';

/** Runs an action, and waits until the map has drawn what came of it. */
const drawnAfter = (page: Page, action: () => Promise<unknown>) => async () => {
  await action();
  // Without this pause, untilMapDrawn could be satisfied by the picture from before the action.
  await page.waitForTimeout(300);
  await untilMapDrawn(page);
};

export const benches: Bench[] = [
  {
    name: 'home with all modules, 10,000 reports and 10,000 substations',
    role: 'MANAGER_ULP',
    server: { jumlahLaporan: 10_000, jumlahGardu: 10_000 },
    async run({ account, page, settle, report }) {
      await unrecorded(page, settle);
      await untilMapDrawn(page);
      report({
        what: 'opened again, until a bar answers',
        value: await median(5, () => timeToOpen(page, '/', account.name)),
      });
      await unrecorded(page, settle);

      await pressOnMap(page, 'right', 'Layer aset');
      await switchLayers(page, 'Aset Gardu');
      await closeSheet(page);
      await unrecorded(page, settle);
      await untilMapDrawn(page);

      await press(page, 'Filter');
      const preset = await median(5, async (round) => {
        // Alternating makes each press a real change. Rounds 0 to 4 end on 'Butuh Review', so the
        // press on 'Semua' after them does bring everything back.
        const name = round % 2 === 0 ? 'Butuh Review' : 'Semua';
        return scriptTime(
          page,
          drawnAfter(page, () => press(page, name)),
        );
      });
      report({ what: 'script for a change of preset', value: preset, goal: 150 });
      const terpanjang = await longestTask(
        page,
        drawnAfter(page, () => press(page, 'Semua')),
      );
      report({ what: 'longest task until all is back', value: terpanjang, goal: 100 });
      await closeSheet(page);

      await pressOnMap(page, 'right', 'Layer pekerjaan');
      const saring = await median(5, async () => {
        // Each round flips the same checkbox, so that there is always a change to apply. Opening
        // the sheet and ticking stay outside the measured part.
        await press(page, 'Filter Eksekusi ROW');
        await page.getByRole('checkbox', { name: /^Closed/ }).tap();
        return scriptTime(
          page,
          drawnAfter(page, () => press(page, 'Terapkan')),
        );
      });
      report({ what: 'script for a filter of layers', value: saring, goal: 150 });
      await closeSheet(page);

      await openSearch(page);
      const field = page.getByPlaceholder('Cari gardu, laporan, alamat…');
      // Script still running from the opening of the search would otherwise count towards the
      // first word.
      await page.waitForTimeout(2000);
      const words = ['bambu', 'anggrek', 'lwk', 'tebang', 'closed'];
      const search = await median(words.length, (round) =>
        scriptTime(page, async () => {
          await field.fill(words[round]!);
          await page.waitForTimeout(300);
        }),
      );
      report({ what: 'script for each search', value: search, goal: 60 });
      await closeSheet(page);

      await press(page, /^Notifikasi/);
      await settle();
      // Listening starts only after the other screen has settled, so requests made while it opens
      // are not counted.
      const lists: string[] = [];
      page.on('request', (request) => {
        if (/\/api\/(laporan-|temuan|kotak-tugas|aset-)/.test(request.url())) lists.push(request.url());
      });
      // The ten seconds of waiting are not part of the figure, which is script time only; hence a
      // goal of 20.
      const covered = await scriptTime(page, () => page.waitForTimeout(10_000));
      report({ what: 'script in 10 seconds under another screen', value: covered, goal: 20 });
      report({ what: 'requests for lists meanwhile', value: lists.length, unit: 'times', goal: 0 });
    },
  },
];

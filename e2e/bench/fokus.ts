/*
 * Measures the queue on the home screen for two roles with the same steps. The callers of
 * ukurAntrean differ in their data and in the order that should follow the first one. It loads the
 * page repeatedly, with and without a signal, then goes on with taps, a drag and new positions on
 * the page last loaded.
 */
import type { Page } from 'playwright-core';

import type { StandIn } from '../../server';
import type { Bench, Run } from '../support/bench/bench';
import { longestTask, median, scriptTime, timeToAnswer } from '../support/bench/measure';
import { drag } from '../support/finger';
import { press } from '../support/steps';
import { perbanyak } from './work-order';

const ULP = 'Lawaro Kota';

/**
 * Has to run before the page is loaded. The conditions pick the delegated eksekusi_p0 tasks and
 * the open network findings of a single unit.
 */
function penuhiAntrean({ state }: StandIn): void {
  perbanyak(
    state.workOrder,
    ({ status, modul, ulp }) => status === 'DELEGASI' && modul === 'eksekusi_p0' && ulp === ULP,
    200,
  );
  perbanyak(state.temuan, ({ status, objek, ulp }) => status === 'OPEN' && objek === 'JARINGAN' && ulp === ULP, 500);
}

/** Milliseconds from the first frame with the top card until the first row of the queue is there. */
async function barisPertama(page: Page): Promise<number> {
  // Returning at the commit, not at the load event, lets the watching below begin before the queue
  // is drawn.
  await page.goto('/', { waitUntil: 'commit' });
  await page.waitForFunction(() => document.body);
  return page.evaluate(async () => {
    // Looks once per frame, so a time can be late by about a frame.
    const sampai = async (pemilih: string) => {
      while (!document.querySelector(pemilih)) await new Promise(requestAnimationFrame);
      return performance.now();
    };
    const kartu = await sampai('[aria-label="Menu lengkap"]');
    // The card is awaited first. If the row is already there by then, the result is close to zero
    // and never negative.
    return (await sampai('[data-testid="baris-antrean"]')) - kartu;
  });
}

async function ukurAntrean({ context, page, settle, report }: Run, urutanBerikut: string): Promise<void> {
  await context.grantPermissions(['geolocation']);
  await page.goto('/');
  await settle();
  report({ what: 'from the upper card to the first row', value: await median(3, () => barisPertama(page)), goal: 500 });
  await settle();
  await context.setOffline(true);
  report({ what: 'the same without a signal', value: await median(3, () => barisPertama(page)), goal: 500 });
  await context.setOffline(false);
  await settle();

  const baris = page.getByTestId('baris-antrean').first();
  const ketuk = await median(5, async () => {
    const waktu = await timeToAnswer(page, () => baris.tap(), 'Detail');
    // Undoes the tap without timing it, so that the next round again waits for a 'Detail' that
    // isn't there yet.
    await baris.tap();
    await settle();
    return waktu;
  });
  report({ what: 'tap on a row', value: ketuk, goal: 90 });
  const urut = await timeToAnswer(page, () => press(page, /^Urutan: Prioritas/), urutanBerikut);
  report({ what: 'next order', value: urut, goal: 90 });
  await settle();

  const pegangan = (await page.getByRole('button', { name: 'Perbesar antrean' }).boundingBox())!;
  const seret = await longestTask(page, async () => {
    await drag(page, { y: pegangan.y + 30 }, -250);
    // Kept inside the measured action, so that work after the finger lifts counts too.
    await page.waitForTimeout(800);
  });
  report({ what: 'longest task while the sheet is dragged', value: seret, goal: 50 });

  const pindah = await median(3, (putaran) =>
    scriptTime(page, async () => {
      // Moves 0.001 degrees of latitude, some 110 metres, from round to round: -0.980, -0.979,
      // -0.978. A repeated position might cause no work.
      await context.setGeolocation({ latitude: -0.98 + putaran / 1000, longitude: 122.75 });
      await page.waitForTimeout(1500);
    }),
  );
  report({ what: 'script for a new position', value: pindah, goal: 100 });
}

export const benches: Bench[] = [
  {
    name: "executor's queue, 200 tasks and 500 open findings",
    role: 'YANTEK',
    server: { jumlahGardu: 15_000 },
    async run(run) {
      penuhiAntrean(run.server);
      await ukurAntrean(run, 'Terbaru');
    },
  },
  {
    name: "inspector's queue, 5,000 due substations",
    role: 'INSPEKSI',
    server: { jumlahGardu: 15_000 },
    run: (run) => ukurAntrean(run, 'Terlama'),
  },
];

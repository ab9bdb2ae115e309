/*
 * Measures the screen of poles with some 5,000 points: the time until a tapped figure has filtered
 * the list, and the empty frames during a fast scroll.
 */
import type { Bench } from '../support/bench/bench';
import { gulirCepat } from '../support/bench/daftar';
import { median, timeToAnswer } from '../support/bench/measure';
import { press } from '../support/steps';
import { isiJaringan } from './aset-jtm';

const SARINGAN = 'Kualitas: Belum dipakai';

export const benches: Bench[] = [
  {
    name: 'poles, 5,000 points',
    role: 'TL_ULP',
    async run({ server, page, settle, report }) {
      // 200 segments make 4 feeders of 50 * 24 + 1 = 1,201 poles, as neighbours share one. With
      // the 200 below, which no line uses, that gives 5,004.
      const tiangDi = isiJaringan(server, { segmen: 200, tiang: 25 });
      for (let ke = 0; ke < 200; ke++) tiangDi(-1, ke);
      await page.goto('/aset-tiang');
      await page.getByText('PETA TIANG').waitFor({ timeout: 60_000 });
      await settle();

      const saring = async () => {
        const ms = await timeToAnswer(page, () => press(page, /^Belum dipakai/), SARINGAN);
        await settle();
        // The second press takes the filter off again, outside the measured time, so that each
        // round starts unfiltered.
        await press(page, /^Belum dipakai/);
        await settle();
        return ms;
      };
      report({ what: 'from the tap on a figure to the filtered list', value: await median(3, saring), goal: 120 });

      await page.getByRole('tab', { name: 'Rekap Data' }).tap();
      await settle();
      // The first fling loads the pages that the second goes through.
      await gulirCepat(page);
      await settle();
      await page.getByPlaceholder(/^Cari nomor/).waitFor();
      report({ what: 'empty frames while scrolling', value: await gulirCepat(page), unit: 'frames', goal: 0 });
    },
  },
];

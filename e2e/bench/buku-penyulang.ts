import type { Bench } from '../support/bench/bench';
import { sinceAnswer } from '../support/bench/measure';
import { press } from '../support/steps';

const BUKU = '/buku-penyulang';

export const benches: Bench[] = [
  {
    name: 'feeder book',
    role: 'TL_UP3',
    async run({ page, report }) {
      await page.goto(BUKU);
      // Only the first time: from then on the phone has a copy, and shows it before any answer.
      await press(page, /^Anggrek/);
      const ms = await sinceAnswer(page, ['/api/buku-penyulang?'], 'Yang menonjol');
      report({ what: 'from the answer until it shows', value: ms, goal: 250 });
    },
  },
];

import type { Bench } from '../support/bench/bench';
import { median, sinceAnswer } from '../support/bench/measure';
import { press } from '../support/steps';

const BUKU = '/buku-penyulang';

export const benches: Bench[] = [
  {
    name: 'buku penyulang',
    role: 'TL_UP3',
    async run({ page, settle, report }) {
      await page.goto(BUKU);
      await press(page, /^Anggrek/);
      await page.getByText('Yang menonjol').waitFor();
      await settle();
      const buka = async () => {
        await page.goto(BUKU);
        const ms = await sinceAnswer(page, ['/api/buku-penyulang?'], 'Yang menonjol');
        await settle();
        return ms;
      };
      report({ what: 'jawaban sampai tampak', value: await median(3, buka), goal: 250 });
    },
  },
];

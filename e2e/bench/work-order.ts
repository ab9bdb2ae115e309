import type { Bench } from '../support/bench/bench';
import { median } from '../support/bench/measure';

export const benches: Bench[] = [
  {
    name: 'salinan kotak tugas',
    role: null,
    testPage: 'e2e/work-order',
    async run({ page, report }) {
      await page.waitForFunction(() => 'ujiKotakTugas' in globalThis);
      const pangkas = () => page.evaluate(() => ujiKotakTugas.waktuPangkas(3200));
      report({ what: 'buang yang sudah pergi, 3.200 tugas', value: await median(9, pangkas), goal: 100 });
    },
  },
];

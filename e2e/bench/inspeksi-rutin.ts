import type { Bench } from '../support/bench/bench';
import { median } from '../support/bench/measure';

const tengah = (nilai: readonly number[]) => [...nilai].sort((a, b) => a - b)[Math.floor(nilai.length / 2)]!;

export const benches: Bench[] = [
  {
    name: 'simpanan patroli',
    role: null,
    testPage: 'e2e/patroli',
    async run({ page, report }) {
      await page.waitForFunction(() => 'ujiPatroli' in globalThis);
      await page.evaluate(() => ujiPatroli.siapkanUkuran());
      const hasil = await page.evaluate(() => ujiPatroli.waktuHasil(300));
      // The very first one also loads what the others find ready.
      const [awal, akhir] = [tengah(hasil.slice(1, 10)), tengah(hasil.slice(-9))];
      report({ what: 'hasil pertama dengan tiga foto', value: awal, goal: 400 });
      report({ what: 'hasil ke-300 dengan tiga foto', value: akhir, goal: 400 });
      report({ what: 'hasil ke-300 terhadap yang pertama', value: akhir / awal, unit: 'kali', goal: 1.5 });

      const muat = () => page.evaluate(() => ujiPatroli.waktuMuat(20, 100));
      report({ what: 'muat 20 sesi berisi 100 hasil', value: await median(5, muat), goal: 200 });
      const tiang = () => page.evaluate(() => ujiPatroli.waktuTiang(2000, 25));
      report({ what: 'simpan tiang 2.000 segmen', value: await median(3, tiang), goal: 2000 });
    },
  },
];

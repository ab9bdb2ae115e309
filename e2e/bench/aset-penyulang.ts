import { randomUUID } from 'node:crypto';

import type { StandIn } from '../../server';
import type { Bench } from '../support/bench/bench';
import { median, timeToAnswer } from '../support/bench/measure';
import { chooseTile, openAssetMenu } from '../support/home';
import { isiJaringan } from './aset-jtm';

/** The master data of all lines, so that each segment of the register is drawn. */
function samakanMaster({ state }: StandIn): void {
  const [contoh] = state.segmenTambahan;
  state.segmenTambahan = state.jaringan.saluran.map(({ penyulang, penyulangKey, zona, segmen }) => {
    return { ...contoh!, id: randomUUID(), penyulang, penyulangKey, zona, segmen };
  });
}

export const benches: Bench[] = [
  {
    name: 'feeder assets, 5,000 segments',
    role: 'TL_ULP',
    async run({ server, page, settle, report }) {
      isiJaringan(server, { segmen: 5000, tiang: 5 });
      samakanMaster(server);
      await page.goto('/aset-penyulang');
      await page.getByText('SEGMEN PER PENYULANG').waitFor({ timeout: 120_000 });
      await settle();

      // The second opening has the lines in memory, so only the register itself is measured.
      async function bukaLagi(): Promise<number> {
        await page.getByRole('button', { name: 'Kembali' }).tap();
        await openAssetMenu(page);
        await settle();
        return timeToAnswer(page, () => chooseTile(page, 'Aset Penyulang'), 'SEGMEN PER PENYULANG');
      }
      report({ what: 'from the tap to the dashboard', value: await median(3, bukaLagi), goal: 300 });
    },
  },
];

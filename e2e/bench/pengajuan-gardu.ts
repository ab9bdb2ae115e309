import type { StandIn } from '../../server';
import type { Bench } from '../support/bench/bench';
import { sampaiDasborPertama } from '../support/bench/daftar';
import { median, scriptTime, timeToAnswer } from '../support/bench/measure';

const BANYAK = 5000;

function perbanyak({ state }: StandIn): void {
  const asli = [...state.pengajuanGardu.create.values()];
  for (let ke = asli.length; ke < BANYAK; ke++) {
    const id = `pengajuan-${ke}`;
    state.pengajuanGardu.create.set(id, { ...asli[ke % asli.length]!, id });
  }
}

export const benches: Bench[] = [
  {
    name: 'dashboard of 5,000 requests for substations',
    role: 'ADMIN',
    async run(run) {
      perbanyak(run.server);
      const dasbor = { alamat: '/gardu/tambah', angka: '[aria-label="Pengajuan: 5.000"]', jawaban: 'limit=5000' };
      run.report({
        what: "from the server's answer to the dashboard",
        value: await median(3, () => sampaiDasborPertama(run, dasbor)),
        goal: 200,
      });
    },
  },
  {
    name: 'request for a change among 10,000 substations',
    // A team lead's phone has only the substations of his own unit.
    role: 'ADMIN',
    server: { jumlahGardu: 10_000 },
    async run({ page, settle, report }) {
      await page.goto('/gardu/update');
      await settle();
      const pemilih = await timeToAnswer(
        page,
        () => page.getByRole('button', { name: 'Update Gardu', exact: true }).tap(),
        '10.000 gardu',
      );
      report({ what: 'from the tap to the list of substations', value: pemilih, goal: 600 });

      await page.goto('/gardu/tambah/buat');
      await settle();
      await page.getByLabel('Alamat', { exact: true }).focus();
      const ketikan = await median(9, () => scriptTime(page, () => page.keyboard.press('a')));
      report({ what: 'script for each key', value: ketikan, goal: 50 });
    },
  },
];

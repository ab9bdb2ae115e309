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
    name: 'dasbor pengajuan gardu, 5.000 pengajuan',
    role: 'ADMIN',
    async run(run) {
      perbanyak(run.server);
      const dasbor = { alamat: '/gardu/tambah', angka: '[aria-label="Pengajuan: 5.000"]', jawaban: 'limit=5000' };
      run.report({
        what: 'dari jawaban server sampai dasbor',
        value: await median(3, () => sampaiDasborPertama(run, dasbor)),
        goal: 200,
      });
    },
  },
  {
    name: 'mengajukan perubahan di antara 10.000 gardu',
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
      report({ what: 'ketukan sampai daftar gardu', value: pemilih, goal: 600 });

      await page.goto('/gardu/tambah/buat');
      await settle();
      await page.getByLabel('Alamat', { exact: true }).focus();
      const ketikan = await median(9, () => scriptTime(page, () => page.keyboard.press('a')));
      report({ what: 'skrip per ketikan', value: ketikan, goal: 50 });
    },
  },
];

import type { Page } from 'playwright-core';

import type { Bench } from '../support/bench/bench';
import { gulirCepat, sampaiDasbor } from '../support/bench/daftar';
import { longestTask, median, timeToAnswer } from '../support/bench/measure';
import { fotoTemuan, isiTemuanGardu } from '../support/form-temuan';
import { press } from '../support/steps';

/** Of 15,000 findings, every third is on a substation. */
const BESAR = { jumlahTemuan: 15_000 };
const DASBOR = { alamat: '/temuan', angka: '[aria-label^="Temuan: 10.0"]' };

const keTab = (page: Page, name: string) => page.getByRole('tab', { name }).tap();

export const benches: Bench[] = [
  {
    name: 'list of 10,000 findings',
    role: 'ADMIN',
    server: BESAR,
    async run(run) {
      const { page, settle, report } = run;
      report({
        what: "from the server's answer to the dashboard",
        value: await median(3, () => sampaiDasbor(run, DASBOR)),
        goal: 300,
      });
      await settle();
      const kartu = await median(5, async () => {
        const ms = await timeToAnswer(page, () => press(page, /^Saring Selesai/), 'Status: Selesai');
        await settle();
        await press(page, 'Lepas semua');
        await settle();
        return ms;
      });
      report({ what: 'tap on a card', value: kartu, goal: 100 });
      await keTab(page, 'Rekap Data');
      await settle();
      let kosong = 0;
      await longestTask(page, async () => (kosong = await gulirCepat(page)));
      report({ what: 'empty frames while scrolling', value: kosong, goal: 0, unit: 'of 240' });
    },
  },
  {
    name: 'saving a finding with five photos',
    role: 'INSPEKSI',
    async run({ page, settle, report }) {
      await page.goto('/temuan/create?objek=GARDU');
      await settle();
      await isiTemuanGardu(page);
      for (const nomor of [2, 3])
        await fotoTemuan(page, 'Tambah Foto eviden', new RegExp(`^Lihat Foto eviden ${nomor}`));
      await settle();
      const ms = await timeToAnswer(page, () => press(page, 'Simpan Temuan'), 'Detail temuan');
      report({ what: 'from the tap to its detail', value: ms, goal: 1000 });
    },
  },
];

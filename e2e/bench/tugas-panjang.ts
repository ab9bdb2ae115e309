import type { Page } from 'playwright-core';

import type { StandIn } from '../../server';
import type { Bench } from '../support/bench/bench';
import { tugasDasbor } from '../support/bench/daftar';
import { longestTask, median, unrecorded } from '../support/bench/measure';
import { ambilFotoHasil, berdiriDiTiang } from '../support/form-hasil';
import { tanpaCadanganGardu } from '../support/gardu';
import { chooseTile, openAssetMenu, untilHome } from '../support/home';
import { accountOf, enterApp, press } from '../support/steps';
import { isiJaringan } from './aset-jtm';
import { isiPatroli } from './hasil-patroli';

// What holds up a cheap phone the longest. These goals are for --interpreter.

const DASBOR = [
  { what: 'dashboard of ROW', alamat: '/eksekusi-row', goal: 100 },
  { what: 'dashboard of maintenance', alamat: '/pemeliharaan-gardu', goal: 190 },
  { what: 'dashboard of balancing', alamat: '/penyeimbangan-gardu', goal: 150 },
  { what: 'dashboard of measurements', alamat: '/pengukuran-gardu', goal: 150 },
];

const LANJUTKAN = /^Lanjutkan sesi patroli/;

/** Covered screens have such texts too. */
const tampak = (page: Page, teks: string) => page.getByText(teks).filter({ visible: true }).first().waitFor();

/** Changes one substation for all connected phones. */
function ubahGardu({ state, changed }: StandIn, putaran: number): void {
  [...state.gardu.values()][putaran]!.alamat = `Alamat ${putaran}`;
  changed();
}

export const benches: Bench[] = [
  {
    name: 'dashboards, 10,000 reports',
    role: 'ADMIN',
    server: { jumlahLaporan: 10_000 },
    async run(run) {
      const { page, settle, report } = run;
      for (const { what, alamat, goal } of DASBOR) {
        const buka = () => tugasDasbor(run, { alamat, angka: '[aria-label="Laporan: 10.000"]' });
        report({ what, value: await median(5, buka), goal });
      }
      await page.goto('/pemeliharaan-gardu');
      await settle();
      const saring = await median(5, async () => {
        const ms = await longestTask(page, async () => {
          await press(page, /^Saring Selesai/);
          await settle();
        });
        await press(page, 'Lepas semua');
        await settle();
        return ms;
      });
      report({ what: 'filter of the maintenance dashboard', value: saring, goal: 80 });
    },
  },
  {
    name: 'patrol, 300 results among 5,000 segments',
    // The phone takes a running patrol over as soon as its officer signs in, so all is there before.
    role: null,
    async run({ server, context, page, settle, report }) {
      const tiang = isiPatroli(server, 300);
      await berdiriDiTiang(page, tiang);
      await enterApp(page, accountOf(server, 'INSPEKTOR'));
      await settle();
      const buka = await median(5, async () => {
        await page.goto('/');
        await settle();
        return longestTask(page, async () => {
          await press(page, LANJUTKAN);
          await tampak(page, '300 hasil');
          await settle();
        });
      });
      report({ what: 'opening it', value: buka, goal: 80 });

      await context.setOffline(true);
      const simpan = await median(5, async (putaran) => {
        await press(page, 'Tambah hasil');
        await ambilFotoHasil(page);
        await page.getByRole('radio', { name: 'Baik' }).tap();
        await settle();
        return longestTask(page, async () => {
          await press(page, 'Simpan hasil');
          await page
            .getByText(`${301 + putaran} hasil`)
            .first()
            .waitFor();
          await settle();
        });
      });
      report({ what: 'saving one result', value: simpan, goal: 30 });
    },
  },
  {
    name: 'home with a map, 10,000 findings',
    role: 'MANAGER_ULP',
    server: { jumlahTemuan: 10_000 },
    async run({ account, page, settle, report }) {
      const buka = await median(5, async () => {
        await page.goto('/', { waitUntil: 'commit' });
        await untilHome(page, account);
        return longestTask(page, () => unrecorded(page, settle));
      });
      report({ what: 'after its bars show', value: buka, goal: 100 });
    },
  },
  {
    name: 'register, 10,000 substations',
    role: 'ADMIN',
    server: { jumlahGardu: 10_000 },
    async run({ server, context, page, settle, report }) {
      await tanpaCadanganGardu(context);
      await page.goto('/gardu');
      await page.getByText('KATEGORI BEBAN').waitFor({ timeout: 180_000 });
      await settle();
      const ubah = await median(5, (putaran) =>
        longestTask(page, async () => {
          ubahGardu(server, putaran);
          await page.waitForTimeout(3000);
        }),
      );
      report({ what: 'a change of one', value: ubah, goal: 80 });
    },
  },
  {
    name: 'line assets, 5,000 segments',
    role: 'TL_ULP',
    async run({ server, page, settle, report }) {
      isiJaringan(server, { segmen: 5000, tiang: 30 });
      const buka = await median(5, async () => {
        await page.goto('/');
        await settle();
        await openAssetMenu(page);
        return longestTask(page, async () => {
          await chooseTile(page, 'Aset JTM');
          await tampak(page, 'PETA JARINGAN');
          await settle();
        });
      });
      report({ what: 'opening their map', value: buka, goal: 100 });
    },
  },
];

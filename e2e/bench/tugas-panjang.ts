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
  { what: 'dasbor ROW', alamat: '/eksekusi-row', goal: 100 },
  { what: 'dasbor pemeliharaan', alamat: '/pemeliharaan-gardu', goal: 190 },
  { what: 'dasbor penyeimbangan', alamat: '/penyeimbangan-gardu', goal: 150 },
  { what: 'dasbor pengukuran', alamat: '/pengukuran-gardu', goal: 150 },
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
    name: 'dasbor, 10.000 laporan',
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
      report({ what: 'saring dasbor pemeliharaan', value: saring, goal: 80 });
    },
  },
  {
    name: 'patroli, 300 hasil di antara 5.000 segmen',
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
      report({ what: 'buka sesinya', value: buka, goal: 80 });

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
      report({ what: 'simpan satu hasil', value: simpan, goal: 30 });
    },
  },
  {
    name: 'beranda peta, 10.000 temuan',
    role: 'MANAGER_ULP',
    server: { jumlahTemuan: 10_000 },
    async run({ account, page, settle, report }) {
      const buka = await median(5, async () => {
        await page.goto('/', { waitUntil: 'commit' });
        await untilHome(page, account);
        return longestTask(page, () => unrecorded(page, settle));
      });
      report({ what: 'sesudah bilahnya tampak', value: buka, goal: 100 });
    },
  },
  {
    name: 'register, 10.000 gardu',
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
      report({ what: 'satu gardu berubah', value: ubah, goal: 80 });
    },
  },
  {
    name: 'aset JTM, 5.000 segmen',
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
      report({ what: 'buka petanya', value: buka, goal: 100 });
    },
  },
];

import type { StandIn } from '../../server';
import type { SesiRutin } from '../../server/features/inspeksi-rutin/sesi';
import type { Bench } from '../support/bench/bench';
import { median, scriptTime, timeToAnswer } from '../support/bench/measure';
import { accountOf, enterApp, press } from '../support/steps';
import { isiJaringan } from './aset-jtm';

const tengah = (nilai: readonly number[]) => [...nilai].sort((a, b) => a - b)[Math.floor(nilai.length / 2)]!;

/** Gives a patrol this many results, each on a line of its own. */
function isiSesi({ state }: StandIn, sesi: SesiRutin, banyak: number): void {
  const contoh = sesi.hasil[0]!;
  const lain = state.jaringan.saluran.slice(0, banyak - 1).map(({ penyulangKey, zona, segmen, tiang }, urutan) => {
    const { latitude, longitude } = state.jaringan.tiang.get(tiang[1]!.tiangId)!;
    return { ...contoh, id: `hasil-${urutan}`, urutan, penyulang: penyulangKey, zona, segmen, latitude, longitude };
  });
  sesi.hasil = [contoh, ...lain];
}

/** Does that to a patrol with a finding. Returns the finding's id. */
function isiPatroli(server: StandIn, banyak: number): string {
  const { state } = server;
  const temuan = [...state.temuan.values()].find(({ inspeksiHasilId }) => inspeksiHasilId)!;
  const hasil = state.hasilInspeksiRutin.get(temuan.inspeksiHasilId!)!;
  const sesi = state.inspeksiRutin.get(hasil.inspeksiId)!;
  sesi.hasil = [hasil];
  isiSesi(server, sesi, banyak);
  return temuan.id;
}

export const benches: Bench[] = [
  {
    name: 'what the phone stores of patrols',
    role: null,
    testPage: 'e2e/patroli',
    async run({ page, report }) {
      await page.waitForFunction(() => 'ujiPatroli' in globalThis);
      await page.evaluate(() => ujiPatroli.siapkanUkuran());
      const hasil = await page.evaluate(() => ujiPatroli.waktuHasil(300));
      // The very first one also loads what the others find ready.
      const [awal, akhir] = [tengah(hasil.slice(1, 10)), tengah(hasil.slice(-9))];
      report({ what: 'first result with three photos', value: awal, goal: 400 });
      report({ what: '300th result with three photos', value: akhir, goal: 400 });
      report({ what: '300th result beside the first', value: akhir / awal, unit: 'times', goal: 1.5 });

      const muat = () => page.evaluate(() => ujiPatroli.waktuMuat(20, 100));
      report({ what: 'reading 20 patrols of 100 results', value: await median(5, muat), goal: 200 });
      const tiang = () => page.evaluate(() => ujiPatroli.waktuTiang(2000, 25));
      report({ what: 'storing the poles of 2,000 segments', value: await median(3, tiang), goal: 2000 });
    },
  },
  {
    name: 'detail of a patrol, 500 results in 2,000 segments',
    role: 'TL_ULP',
    async run({ server, page, settle, report }) {
      isiJaringan(server, { segmen: 2000, tiang: 10 });
      await page.goto(`/temuan/${isiPatroli(server, 500)}`);
      await settle();
      const buka = () => page.getByRole('link', { name: /^Asal/ }).tap();
      report({ what: 'from the tap to its cards', value: await timeToAnswer(page, buka, '500 hasil'), goal: 300 });
      const awal = performance.now();
      await page.locator('[data-drawn=true]').first().waitFor();
      report({ what: 'then until its map is drawn', value: performance.now() - awal, goal: 2000 });
      await settle();

      const keRekap = () => page.getByRole('tab', { name: /^Rekap/ }).tap();
      report({ what: 'tab Rekap', value: await timeToAnswer(page, keRekap, ' · Zona'), goal: 200 });
      await settle();
      const kartu = page.getByRole('button', { name: /^Detail hasil/ });
      report({ what: 'rows in the page', value: await kartu.count(), unit: 'rows', goal: 40 });
      const bukaHasil = () => kartu.first().tap();
      report({ what: 'sheet of a result', value: await timeToAnswer(page, bukaHasil, 'Koordinat'), goal: 150 });
    },
  },
  {
    name: 'running patrol, 300 results in 5,000 segments',
    // The phone takes a running patrol over as soon as its officer signs in, so all is there before.
    role: null,
    async run({ server, page, context, settle, report }) {
      const account = accountOf(server, 'INSPEKTOR');
      isiJaringan(server, { segmen: 5000, tiang: 10 });
      const sesi = [...server.state.inspeksiRutin.values()].find(
        ({ status, createdByName }) => status === 'AKTIF' && createdByName === account.name,
      )!;
      isiSesi(server, sesi, 300);
      await enterApp(page, account);
      await page.goto('/inspeksi-rutin/sesi?tier=1');
      await page.locator('[data-drawn=true]').first().waitFor({ timeout: 60_000 });
      await settle();
      const pindah = (ke: number) =>
        scriptTime(page, async () => {
          await context.setGeolocation({ latitude: -0.9 + ke * 0.0001, longitude: 122.6, accuracy: 5 });
          await page.waitForTimeout(1000);
        });
      report({ what: 'new position', value: await median(5, pindah), unit: 'ms of script', goal: 30 });
      const tambah = () => press(page, 'Tambah hasil');
      report({
        what: 'from Tambah hasil to the form',
        value: await timeToAnswer(page, tambah, 'Terdapat temuan'),
        goal: 400,
      });
    },
  },
  {
    name: "patrols' first screen, 5,000 segments",
    role: 'TL_ULP',
    async run({ server, page, settle, report }) {
      isiJaringan(server, { segmen: 5000, tiang: 10 });
      await page.goto('/inspeksi-rutin');
      await settle();
      // The answers are there, and only the block has to be worked out anew.
      const keRekap = () => page.getByRole('tab', { name: 'Rekap' }).tap();
      const keDasbor = () => page.getByRole('tab', { name: 'Dashboard' }).tap();
      const cakupan = await median(5, async () => {
        await keRekap();
        await settle();
        return timeToAnswer(page, keDasbor, 'Target triwulan wilayah');
      });
      report({ what: 'coverage from answers that are there', value: cakupan, goal: 500 });
    },
  },
];

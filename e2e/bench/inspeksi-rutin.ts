import type { StandIn } from '../../server';
import type { Bench } from '../support/bench/bench';
import { median, timeToAnswer } from '../support/bench/measure';
import { isiJaringan } from './aset-jtm';

const tengah = (nilai: readonly number[]) => [...nilai].sort((a, b) => a - b)[Math.floor(nilai.length / 2)]!;

/** Gives a patrol with a finding this many results, each on a line of its own. Returns the finding's id. */
function isiPatroli({ state }: StandIn, banyak: number): string {
  const temuan = [...state.temuan.values()].find(({ inspeksiHasilId }) => inspeksiHasilId)!;
  const contoh = state.hasilInspeksiRutin.get(temuan.inspeksiHasilId!)!;
  const sesi = state.inspeksiRutin.get(contoh.inspeksiId)!;
  const lain = state.jaringan.saluran.slice(0, banyak - 1).map(({ penyulangKey, zona, segmen, tiang }, urutan) => {
    const { latitude, longitude } = state.jaringan.tiang.get(tiang[1]!.tiangId)!;
    return { ...contoh, id: `hasil-${urutan}`, urutan, penyulang: penyulangKey, zona, segmen, latitude, longitude };
  });
  sesi.hasil = [contoh, ...lain];
  return temuan.id;
}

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
  {
    name: 'detail patroli, 500 hasil di 2.000 segmen',
    role: 'TL_ULP',
    async run({ server, page, settle, report }) {
      isiJaringan(server, { segmen: 2000, tiang: 10 });
      await page.goto(`/temuan/${isiPatroli(server, 500)}`);
      await settle();
      const buka = () => page.getByRole('link', { name: /^Asal/ }).tap();
      report({ what: 'ketukan sampai kartunya', value: await timeToAnswer(page, buka, '500 hasil'), goal: 300 });
      const awal = performance.now();
      await page.locator('[data-drawn=true]').first().waitFor();
      report({ what: 'lalu sampai petanya tergambar', value: performance.now() - awal, goal: 2000 });
      await settle();

      const keRekap = () => page.getByRole('tab', { name: /^Rekap/ }).tap();
      report({ what: 'tab Rekap', value: await timeToAnswer(page, keRekap, ' · Zona'), goal: 200 });
      await settle();
      const kartu = page.getByRole('button', { name: /^Detail hasil/ });
      report({ what: 'baris yang terpasang', value: await kartu.count(), unit: 'baris', goal: 40 });
      const bukaHasil = () => kartu.first().tap();
      report({ what: 'lembar hasil', value: await timeToAnswer(page, bukaHasil, 'Koordinat'), goal: 150 });
    },
  },
];

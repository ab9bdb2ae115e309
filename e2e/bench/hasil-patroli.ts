import type { StandIn } from '../../server';
import type { Bench } from '../support/bench/bench';
import { heapMb, median, scriptTime, timeToAnswer } from '../support/bench/measure';
import { ambilFotoHasil, berdiriDiTiang, sesiBerjalan } from '../support/form-hasil';
import { accountOf, enterApp, press } from '../support/steps';
import { isiJaringan } from './aset-jtm';

const RUTE = '/inspeksi-rutin/sesi?tier=1';

/** Gives today's patrol this many results among 5,000 lines. Returns a pole that only one line passes. */
export function isiPatroli(server: StandIn, banyak: number) {
  const tiang = isiJaringan(server, { segmen: 5000, tiang: 10 });
  const { saluran } = server.state.jaringan;
  const sesi = sesiBerjalan(server);
  sesi.penyulangTujuan = null;
  const contoh = sesi.hasil[0]!;
  sesi.hasil = saluran.slice(0, banyak).map(({ penyulangKey, zona, segmen, tiang: milik }, urutan) => {
    const { latitude, longitude } = server.state.jaringan.tiang.get(milik[1]!.tiangId)!;
    return { ...contoh, id: `hasil-${urutan}`, urutan, penyulang: penyulangKey, zona, segmen, latitude, longitude };
  });
  return tiang(0, 1);
}

export const benches: Bench[] = [
  {
    name: "form of a patrol's result, 300 results among 5,000 segments",
    // The phone takes a running patrol over as soon as its officer signs in, so all is there before.
    role: null,
    async run({ server, context, page, settle, report }) {
      const tiang = isiPatroli(server, 300);
      await berdiriDiTiang(page, tiang);
      await enterApp(page, accountOf(server, 'INSPEKTOR'));
      await page.goto(RUTE);
      await page.getByText('300 hasil').first().waitFor({ timeout: 60_000 });
      await settle();
      await press(page, 'Tambah hasil');
      await page.getByRole('radio', { name: /^Tiang 1,/, checked: true }).waitFor();
      await settle();

      const catatan = page.getByRole('textbox', { name: 'Catatan' });
      await catatan.focus();
      const ketik = await median(9, () => scriptTime(page, () => page.keyboard.press('a')));
      report({ what: 'script for each key', value: ketik, goal: 16 });
      const geser = await median(9, (ke) =>
        scriptTime(page, async () => {
          await berdiriDiTiang(page, { ...tiang, longitude: tiang.longitude! + (ke + 1) * 0.00004 });
          await page.waitForTimeout(300);
        }),
      );
      report({ what: 'script for each new position', value: geser, goal: 30 });

      await context.setOffline(true);
      const simpan = async (jumlah: number) => {
        await ambilFotoHasil(page);
        await page.getByRole('radio', { name: 'Baik' }).tap();
        return timeToAnswer(page, () => press(page, 'Simpan hasil'), `${jumlah} hasil`);
      };
      report({ what: 'from saving to the patrol', value: await simpan(301), goal: 600 });
      const awal = await heapMb(page);
      for (let ke = 1; ke <= 30; ke++) {
        await press(page, 'Tambah hasil');
        await simpan(301 + ke);
      }
      report({ what: 'heap added by 30 more results', value: (await heapMb(page)) - awal, unit: 'MB', goal: 20 });
    },
  },
];

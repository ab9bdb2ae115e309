/*
 * Measures line assets on a network made for the purpose: the dashboard, list and tree with 5,000
 * segments, and the editor on one line of 300 poles. isiJaringan has to replace the server's
 * network before the page loads it. It hands back the function that places poles, with which a
 * caller can add some that belong to no line.
 */
import type { StandIn } from '../../server';
import type { Saluran, Tiang } from '../../server/features/jaringan/jaringan';
import type { Bench } from '../support/bench/bench';
import { heapMb, median, timeToAnswer } from '../support/bench/measure';
import { petaEditor } from '../support/editor-jtm';
import { chooseTile, openAssetMenu } from '../support/home';

const SEGMEN_PER_PENYULANG = 50;
/** About 50 metres. */
const LANGKAH = 0.00045;

/** Replaces the demo's network by feeders that run east side by side, each a chain of segments. */
export function isiJaringan({ state: { jaringan } }: StandIn, { segmen, tiang }: { segmen: number; tiang: number }) {
  // Both samples have to be read before the Map is cleared, because all new lines and poles are
  // copies of them with some fields replaced.
  const contoh = jaringan.saluran[0]!;
  const contohTiang = jaringan.tiang.get(contoh.tiang[0]!.tiangId)!;
  jaringan.tiang.clear();

  function tiangDi(baris: number, ke: number): Tiang {
    const letak = {
      latitude: Number((-0.9 + baris * 0.003).toFixed(6)),
      longitude: Number((122.6 + ke * LANGKAH).toFixed(6)),
    };
    const satu = { ...contohTiang, id: `${baris}-${ke}`, nomorTiang: String(ke), ...letak };
    jaringan.tiang.set(satu.id, satu);
    return satu;
  }

  jaringan.saluran = Array.from({ length: segmen }, (_, nomor): Saluran => {
    // Number 57 becomes S7 of P1. With 30 poles each, S0 takes 0 to 29 and S1 starts at 1 * 29 + 0
    // = 29, so neighbours share a pole. tiangDi then sets the same id again, and no duplicate
    // arises.
    const [baris, urutan] = [Math.floor(nomor / SEGMEN_PER_PENYULANG), nomor % SEGMEN_PER_PENYULANG];
    return {
      ...contoh,
      penyulang: `P${baris}`,
      penyulangKey: `P${baris}`,
      segmen: `S${urutan}`,
      urutanAwal: urutan === 0 ? 1 : 0,
      tiang: Array.from({ length: tiang }, (__, ke) => ({
        ...contoh.tiang[1]!,
        tiangId: tiangDi(baris, urutan * (tiang - 1) + ke).id,
      })),
    };
  });
  return tiangDi;
}

export const benches: Bench[] = [
  {
    name: 'line assets from files, 5,000 segments',
    role: 'TL_ULP',
    async run({ server, context, page, settle, report }) {
      isiJaringan(server, { segmen: 5000, tiang: 30 });
      await page.goto('/aset-jtm');
      await page.getByText('PETA JARINGAN').waitFor({ timeout: 60_000 });
      await settle();

      await context.setOffline(true);
      // Loading the page anew in each round, without a signal, leaves only the stored files as a
      // source for the lines.
      async function bukaDaftar(): Promise<number> {
        await page.goto('/');
        await openAssetMenu(page);
        await settle();
        return timeToAnswer(page, () => chooseTile(page, 'Aset JTM'), 'PETA JARINGAN');
      }
      report({ what: 'from the files to the dashboard', value: await median(3, bukaDaftar), goal: 500 });
      await settle();
      const keRekap = () => page.getByRole('tab', { name: 'Rekap Data' }).tap();
      report({ what: 'list by feeder', value: await timeToAnswer(page, keRekap, 'Mainline'), goal: 500 });

      await context.setOffline(false);
      await settle();
      // S0 heads a chain of 50 segments, hence the 49 descendants to wait for.
      const bukaSegmen = () => page.getByRole('button', { name: /^S0/ }).first().tap();
      report({
        what: 'from a segment to its tree',
        value: await timeToAnswer(page, bukaSegmen, '49 turunan'),
        goal: 500,
      });
      report({ what: 'heap', value: await heapMb(page), unit: 'MB' });
    },
  },
  {
    name: 'line editor, 300 poles',
    role: 'TL_ULP',
    async run({ server, page, report }) {
      const tiangDi = isiJaringan(server, { segmen: 1, tiang: 300 });
      // Numbers 300 to 304 continue the row right after the line's last pole, 299. Each round taps
      // another one, so the count goes from 301 to 305.
      const bebas = [0, 1, 2, 3, 4].map((ke) => tiangDi(0, 300 + ke));
      const peta = petaEditor(page);
      await page.goto(`/aset-jtm/editor?id=${encodeURIComponent('P0|Zona 1|S0')}`);
      await peta.menuju(bebas[2]!);
      const ketuk = (ke: number) => timeToAnswer(page, () => peta.ketuk(bebas[ke]!), `${301 + ke} tiang`);
      report({ what: 'from the tap until a pole shows', value: await median(bebas.length, ketuk), goal: 100 });
    },
  },
];

/*
 * Measures outages in two benches: a dashboard of 5,000 of them, with its filter and recap, and
 * the saving of a single one with two photos. The first multiplies the server's outages before the
 * page is opened; the second fills in the form and saves without a signal.
 */
import type { StandIn } from '../../server';
import type { Bench } from '../support/bench/bench';
import { sampaiDasbor } from '../support/bench/daftar';
import { median, timeToAnswer } from '../support/bench/measure';
import { takePhoto } from '../support/photo';
import { press } from '../support/steps';

const BANYAK = 5000;

/** The demo's outages again and again, until there are enough in the units of the team lead. */
function perbanyak({ state }: StandIn): void {
  // Spread into an array before the clear, which would otherwise leave nothing to copy. Only
  // active outages of one unit are taken.
  const asli = [...state.gangguan.values()].filter(({ ulp, status }) => ulp === 'Lawaro Kota' && status === 'AKTIF');
  state.gangguan.clear();
  for (let ke = 0; ke < BANYAK; ke++) {
    const id = `gangguan-${ke}`;
    // The remainder goes through the originals in turn: with 3 of them, copy 4 is made from number
    // 1. The fresh id keeps the copies from overwriting each other.
    state.gangguan.set(id, { ...asli[ke % asli.length]!, id, idLaporan: `GGN-${ke}` });
  }
}

/**
 * The label holds the full count, so a dashboard with only part of the outages doesn't end the
 * measurement.
 */
const DASBOR = {
  alamat: '/gangguan',
  angka: '[aria-label="Kejadian: 5.000"]',
  jawaban: '/api/gangguan',
};

export const benches: Bench[] = [
  {
    name: 'dashboard of 5,000 outages',
    role: 'TL_ULP',
    async run(run) {
      const { server, page, settle, report } = run;
      perbanyak(server);
      report({
        what: "from the server's answer to the dashboard",
        value: await median(3, () => sampaiDasbor(run, DASBOR)),
        goal: 250,
      });
      await settle();
      const saring = await median(5, async () => {
        // The button that clears the filters appears once one is set, so it serves both as the
        // answer to wait for and as the way back.
        const ms = await timeToAnswer(page, () => press(page, /^Belum ada eviden/), 'Lepas semua');
        await settle();
        await press(page, 'Lepas semua');
        await settle();
        return ms;
      });
      report({ what: 'tap on a filter', value: saring, goal: 120 });
      const pindah = await median(5, async () => {
        const ms = await timeToAnswer(page, () => page.getByRole('tab', { name: 'Rekap' }).tap(), 'kejadian · WITA');
        await settle();
        await page.getByRole('tab', { name: 'Dashboard' }).tap();
        await settle();
        return ms;
      });
      report({ what: 'change to the recap', value: pindah, goal: 120 });
    },
  },
  {
    name: 'saving an outage with two photos',
    role: 'TL_ULP',
    async run({ context, page, settle, report }) {
      await page.goto('/gangguan/create');
      await press(page, 'Kategori gangguan');
      await press(page, 'Pohon');
      await page.getByRole('checkbox', { name: 'TANPA INDIKASI' }).tap();
      for (const grup of ['Eviden Temuan Gangguan', 'Eviden Tindak Lanjut']) {
        await press(page, `Ambil foto ${grup}`);
        await takePhoto(page);
      }
      await page.getByText('→ Anggrek → Zona 1').first().tap();
      await settle();
      // Without a signal the report stays on the phone, waiting to be sent, so the figure holds no
      // time for a server or an upload.
      await context.setOffline(true);
      const simpan = await timeToAnswer(page, () => press(page, 'Simpan Gangguan'), 'Catat · menunggu kirim');
      report({ what: 'from saving to the detail', value: simpan, goal: 400 });
    },
  },
];

import type { Bench } from '../support/bench/bench';
import { sampaiDasbor } from '../support/bench/daftar';
import { median, scriptTime, timeToAnswer } from '../support/bench/measure';
import { berdiriDi, garduInspeksi, nilai } from '../support/form-inspeksi';
import { press } from '../support/steps';

const RUTE = '/inspeksi-gardu-laporan';
const KOMPONEN = ['Gardu', 'FCO', 'Arrester', 'Trafo', 'PHB-TR'];

const DASBOR = {
  alamat: `${RUTE}?tier=1`,
  // Of the 10,000 inspections some are cancelled, which the dashboard leaves out.
  angka: '[aria-label^="Laporan: 9."]',
  jawaban: '/api/inspeksi-gardu?',
};

export const benches: Bench[] = [
  {
    name: 'dashboard of 10,000 inspections of substations',
    role: 'TL_ULP',
    // Five of eight are visual ones.
    server: { jumlahLaporan: 16_000 },
    async run(run) {
      const { page, settle, report } = run;
      report({
        what: "from the server's answer to the dashboard",
        value: await median(3, () => sampaiDasbor(run, DASBOR)),
        goal: 300,
      });
      await settle();
      const ketuk = await median(5, async () => {
        const ms = await timeToAnswer(page, () => press(page, /^Susulan: /), 'Lepas semua');
        await settle();
        await press(page, 'Lepas semua');
        await settle();
        return ms;
      });
      report({ what: 'tap on a figure', value: ketuk, goal: 100 });
    },
  },
  {
    name: "form of a substation's inspection with five photos",
    role: 'INSPEKSI',
    async run({ server, context, page, settle, report }) {
      const gardu = garduInspeksi(server);
      await berdiriDi(page, gardu);
      await page.goto(`${RUTE}/catat?tier=1&asetGarduId=${gardu.id}`);
      for (const label of KOMPONEN) await nilai(page, label, 'Baik');
      await settle();

      await page.getByLabel('Catatan').focus();
      const ketikan = await median(9, () => scriptTime(page, () => page.keyboard.press('a')));
      report({ what: 'script for each key', value: ketikan, goal: 16 });
      await context.setOffline(true);
      const simpan = await timeToAnswer(page, () => press(page, 'Simpan laporan'), '1 menunggu kirim');
      report({ what: 'from saving to the list', value: simpan, goal: 800 });
    },
  },
  {
    name: "form of a substation's inspection with five measured components",
    role: 'INSPEKSI',
    async run({ server, page, settle, report }) {
      await page.goto(`${RUTE}/catat?tier=2&asetGarduId=${garduInspeksi(server).id}`);
      const suhu = page.getByLabel('Suhu titik');
      for (const [ke, label] of KOMPONEN.entries()) {
        await page
          .getByRole('group', { name: label, exact: true })
          .getByRole('checkbox', { name: 'Thermovision' })
          .tap();
        await suhu.nth(ke).fill('40');
      }
      await settle();

      await suhu.last().focus();
      const ketikan = await median(9, () => scriptTime(page, () => page.keyboard.press('1')));
      report({ what: 'script for each key', value: ketikan, goal: 16 });
      await suhu.last().fill('40');
      await page.getByRole('button', { name: 'Tambah', exact: true }).last().hover();
      await page.mouse.down();
      // After its first moments a held button steps every 80 ms.
      await page.waitForTimeout(600);
      const sepuluhLangkah = await scriptTime(page, () => page.waitForTimeout(800));
      await page.mouse.up();
      report({ what: 'script for each step of a held button', value: sepuluhLangkah / 10, goal: 16 });
    },
  },
];

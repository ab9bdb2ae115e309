import { randomUUID } from 'node:crypto';

import type { StandIn } from '../../server';
import type { Bench, Run } from '../support/bench/bench';
import { median, scriptTime, sinceAnswer, timeToAnswer } from '../support/bench/measure';
import { press } from '../support/steps';

const TUGAS_PER_SUMBER = 1600;
/** The search for substations waits for such a pause in typing. */
const JEDA_KETIK_MS = 200;

/** Fills a map of the server with copies of one record, up to so many that pass. */
export function perbanyak<Rekaman extends { id: string }>(
  semua: Map<string, Rekaman>,
  cocok: (rekaman: Rekaman) => boolean,
  banyak: number,
): void {
  const contoh = [...semua.values()].filter(cocok);
  for (let ke = contoh.length; ke < banyak; ke++) {
    const id = randomUUID();
    semua.set(id, { ...contoh[ke % contoh.length]!, id });
  }
}

function penuhiKotak({ state }: StandIn): void {
  perbanyak(state.workOrder, ({ status }) => status === 'DELEGASI', TUGAS_PER_SUMBER);
  perbanyak(state.temuan, ({ status }) => status === 'OPEN', TUGAS_PER_SUMBER);
}

/**
 * Milliseconds from a tap or a letter until the list of tasks has followed. The controls answer sooner, so it waits for the
 * number of hits, which a first round without the clock has told.
 */
async function sampaiTersaring(
  { page, settle }: Run,
  saring: () => Promise<unknown>,
  kembali: () => Promise<unknown>,
): Promise<number> {
  let hasil = '';
  async function putaran(): Promise<number> {
    const ms = hasil ? await timeToAnswer(page, saring, hasil) : await saring().then(() => 0);
    await settle();
    hasil = (await page.getByText(/ hasil dari /).textContent())!;
    await kembali();
    await settle();
    return ms;
  }
  await putaran();
  return median(5, putaran);
}

export const benches: Bench[] = [
  {
    name: 'copies of the task box',
    role: null,
    testPage: 'e2e/work-order',
    async run({ page, report }) {
      await page.waitForFunction(() => 'ujiKotakTugas' in globalThis);
      const pangkas = () => page.evaluate(() => ujiKotakTugas.waktuPangkas(3200));
      report({ what: 'removing those that have gone, 3,200 tasks', value: await median(9, pangkas), goal: 100 });
    },
  },
  {
    name: 'full task box',
    role: 'TL_UP3',
    async run(run) {
      const { server, page, settle, report } = run;
      penuhiKotak(server);
      await page.goto('/work-order');
      await settle();
      // A few tasks show from their offline copies first. Only the whole list has this number.
      const semua = (await page.getByRole('button', { name: /^Semua/ }).textContent())!;
      const buka = async () => {
        await page.goto('/work-order');
        const waktu = await sinceAnswer(page, ['/api/kotak-tugas', '/api/work-order?'], semua);
        await settle();
        return waktu;
      };
      report({ what: 'from the last answer to the list, 3,200 tasks', value: await median(3, buka), goal: 300 });

      const cari = page.getByPlaceholder('Cari kode, objek, wilayah, jenis…');
      const ketik = () => cari.pressSequentially('7');
      report({
        what: 'one letter of a search',
        value: await sampaiTersaring(run, ketik, () => cari.fill('')),
        goal: 100,
      });
      await ketik();
      await settle();
      const pil = () => press(page, /^Delegasi/);
      report({ what: 'one status pill', value: await sampaiTersaring(run, pil, pil), goal: 100 });
      await cari.fill('');
      await settle();

      await press(page, 'Pilih banyak tugas untuk aksi massal');
      const centang = page.getByRole('checkbox').first();
      const waktu = await median(5, async () => {
        const ms = await timeToAnswer(page, () => centang.tap(), '1 dipilih');
        await centang.tap();
        await settle();
        return ms;
      });
      report({ what: 'one tick', value: waktu, goal: 100 });
    },
  },
  {
    name: 'sheet that makes a work order of findings',
    role: 'TL_ULP',
    async run({ server, page, settle, report }) {
      const temuan = [...server.state.temuan.values()].find(
        ({ status, objek, ulp }) => status === 'OPEN' && objek === 'GARDU' && ulp === 'Lawaro Kota',
      )!;
      await page.goto(`/temuan/${temuan.id}`);
      await settle();
      const lembar = page.getByRole('dialog');
      const buka = await median(5, async () => {
        const ms = await timeToAnswer(page, () => press(page, 'Buat Work Order'), 'Catatan untuk Pelaksana');
        await settle();
        await lembar.getByRole('button', { name: 'Tutup' }).tap();
        await lembar.waitFor({ state: 'detached' });
        await settle();
        return ms;
      });
      report({ what: 'from the tap to the sheet', value: buka, goal: 100 });

      await press(page, 'Buat Work Order');
      await page.getByRole('textbox', { name: 'Catatan untuk Pelaksana' }).focus();
      await settle();
      const ketikan = await median(9, () => scriptTime(page, () => page.keyboard.press('a')));
      report({ what: 'script for each key in its note', value: ketikan, goal: 16 });
    },
  },
  {
    name: 'overview of 4,000 work orders',
    role: 'TL_UP3',
    async run({ server, page, settle, report }) {
      perbanyak(server.state.workOrder, ({ modul }) => modul === 'pemeliharaan_gardu', 4000);
      const buka = async () => {
        await page.goto('/wo-gardu');
        const waktu = await sinceAnswer(page, ['/api/work-order?'], 'TERLAMBAT (');
        await settle();
        return waktu;
      };
      report({ what: 'from the last page to the dashboard', value: await median(3, buka), goal: 250 });
    },
  },
  {
    name: 'search of substations for a work order',
    role: 'ADMIN',
    server: { jumlahGardu: 20_000 },
    async run({ server, page, settle, report }) {
      const kode = [...server.state.gardu.values()].map(({ kodeGardu }) => kodeGardu).sort();
      await page.goto('/work-order/buat');
      await page.getByRole('radio', { name: /^Pemeliharaan Gardu/ }).tap();
      const cari = page.getByPlaceholder('Cari kode / alamat / penyulang / SSOT…');
      await settle();
      const waktu = await median(5, async (putaran) => {
        const dicari = kode[Math.floor((kode.length * (putaran + 1)) / 6)]!;
        const ms = await timeToAnswer(page, () => cari.fill(dicari.toLowerCase()), dicari);
        await cari.fill('');
        await settle();
        return ms;
      });
      report({ what: 'result among 20,000 substations, after the pause', value: waktu - JEDA_KETIK_MS, goal: 100 });
    },
  },
];

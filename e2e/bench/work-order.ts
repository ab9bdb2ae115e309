import { randomUUID } from 'node:crypto';

import type { StandIn } from '../../server';
import type { Bench } from '../support/bench/bench';
import { median, sinceAnswer, timeToAnswer } from '../support/bench/measure';
import { press } from '../support/steps';

const TUGAS_PER_SUMBER = 1600;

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

export const benches: Bench[] = [
  {
    name: 'salinan kotak tugas',
    role: null,
    testPage: 'e2e/work-order',
    async run({ page, report }) {
      await page.waitForFunction(() => 'ujiKotakTugas' in globalThis);
      const pangkas = () => page.evaluate(() => ujiKotakTugas.waktuPangkas(3200));
      report({ what: 'buang yang sudah pergi, 3.200 tugas', value: await median(9, pangkas), goal: 100 });
    },
  },
  {
    name: 'kotak tugas penuh',
    role: 'TL_UP3',
    async run({ server, page, settle, report }) {
      penuhiKotak(server);
      const buka = async () => {
        await page.goto('/work-order');
        const waktu = await sinceAnswer(page, ['/api/kotak-tugas'], 'Ringkasan per ULP');
        await settle();
        return waktu;
      };
      report({ what: 'jawaban terakhir sampai daftar, 3.200 tugas', value: await median(3, buka), goal: 300 });
      const cari = page.getByPlaceholder('Cari kode, objek, wilayah, jenis…');
      const huruf = await median(5, async () => {
        const waktu = await timeToAnswer(page, () => cari.pressSequentially('w'), 'hasil dari');
        await cari.fill('');
        await settle();
        return waktu;
      });
      report({ what: 'satu huruf pencarian', value: huruf, goal: 100 });
      await press(page, 'Pilih banyak tugas untuk aksi massal');
      const centang = page.getByRole('checkbox').first();
      const waktu = await median(5, async () => {
        const ms = await timeToAnswer(page, () => centang.tap(), '1 dipilih');
        await centang.tap();
        await settle();
        return ms;
      });
      report({ what: 'satu centang', value: waktu, goal: 100 });
    },
  },
  {
    name: 'ikhtisar 4.000 work order',
    role: 'TL_UP3',
    async run({ server, page, settle, report }) {
      perbanyak(server.state.workOrder, ({ modul }) => modul === 'pemeliharaan_gardu', 4000);
      const buka = async () => {
        await page.goto('/wo-gardu');
        const waktu = await sinceAnswer(page, ['/api/work-order?'], 'TERLAMBAT (');
        await settle();
        return waktu;
      };
      report({ what: 'halaman terakhir sampai dasbor', value: await median(3, buka), goal: 250 });
    },
  },
  {
    name: 'cari gardu untuk work order',
    role: 'TL_UP3',
    server: { jumlahGardu: 20_000 },
    async run({ page, settle, report }) {
      await page.goto('/work-order/buat');
      await press(page, /^Pemeliharaan Gardu/);
      const cari = page.getByPlaceholder('Cari kode / alamat / penyulang / SSOT…');
      const waktu = await median(5, async () => {
        const ms = await timeToAnswer(page, () => cari.fill('LWK0123'), '1 gardu');
        await cari.fill('');
        await settle();
        return ms;
      });
      // The search waits for a pause in typing.
      report({ what: 'hasil di antara 20.000 gardu, setelah jeda', value: waktu - 200, goal: 100 });
    },
  },
];

import { randomUUID } from 'node:crypto';

import type { StandIn } from '../../server';
import { tanggalWita } from '../../server/demo/waktu';
import type { Bench } from '../support/bench/bench';
import { gulirCepat } from '../support/bench/daftar';
import { longestTask, median, sinceAnswer, timeToAnswer } from '../support/bench/measure';
import { chooseTile, openModuleMenu } from '../support/home';
import { press } from '../support/steps';

const RINGKASAN = '/ringkasan';
const JAWABAN_PIMPINAN = ['/api/ringkasan/', '/summary', '/api/kotak-tugas', '/api/gangguan'];

/** Copies the network's segments until there are so many. */
function banyakSegmen({ state: { jaringan } }: StandIn, banyak: number): void {
  const contoh = jaringan.saluran;
  jaringan.saluran = Array.from({ length: banyak }, (_, ke) => {
    const satu = contoh[ke % contoh.length]!;
    return ke < contoh.length ? satu : { ...satu, segmen: `${satu.segmen} ${ke}`, urutanAwal: 1, ulp: contoh[0]!.ulp };
  });
}

/** Replaces all plans by so many, spread over the days of this month. */
function banyakRencana({ state: { rencana } }: StandIn, banyak: number): void {
  // The card of a plan for ROW names its segment, and not its task.
  const contoh = [...rencana.values()].find(({ task, ulp }) => task !== '' && ulp === 'Lawaro Kota')!;
  const bulan = tanggalWita(Date.now()).slice(0, 7);
  rencana.clear();
  for (let ke = 0; ke < banyak; ke++) {
    const id = randomUUID();
    const hari = `${bulan}-${String(1 + (ke % 28)).padStart(2, '0')}`;
    rencana.set(id, { ...contoh, id, task: `Tugas ${hari}`, tanggalMulai: hari, tanggalSelesai: hari });
  }
}

export const benches: Bench[] = [
  {
    name: "leaders' summary",
    role: 'TL_UP3',
    async run({ context, page, settle, report }) {
      const buka = () => chooseTile(page, 'Ringkasan');
      // Only the first time: from then on the phone has a copy, and shows it before any answer.
      await openModuleMenu(page);
      await buka();
      const dariServer = await sinceAnswer(page, JAWABAN_PIMPINAN, 'Perlu perhatian');
      report({ what: 'from the last answer', value: dariServer, goal: 200 });
      await settle();
      await context.setOffline(true);
      const dariSalinan = await median(3, async () => {
        await page.goto('/');
        await settle();
        await openModuleMenu(page);
        return timeToAnswer(page, buka, 'Perlu perhatian');
      });
      report({ what: 'from its copy, without a signal', value: dariSalinan, goal: 400 });
    },
  },
  {
    name: 'summary of inspections, 5,000 segments and 20,000 findings',
    role: 'INSPEKSI',
    server: { jumlahTemuan: 20_000 },
    async run({ server, account, page, settle, report }) {
      banyakSegmen(server, 5000);
      const { id } = [...server.state.accounts.values()].find(({ username }) => username === account.username)!;
      for (const temuan of server.state.temuan.values()) {
        Object.assign(temuan, {
          createdBy: id,
          ulp: 'Lawaro Kota',
          up3: 'Lawaro',
          tanggalTemuan: tanggalWita(Date.now()),
        });
      }
      const jawaban = ['/api/aset-jaringan/lines', '/api/inspeksi-rutin/cakupan', '/api/temuan'];
      const buka = async () => {
        await page.goto(RINGKASAN);
        const ms = await sinceAnswer(page, jawaban, 'Cakupan per penyulang');
        await settle();
        return ms;
      };
      report({ what: 'from the last answer', value: await median(3, buka), goal: 400 });
    },
  },
  {
    name: 'calendar of 500 plans',
    role: 'TL_UP3',
    async run({ server, page, settle, report }) {
      banyakRencana(server, 500);
      await page.goto('/rencana');
      await settle();
      const bulan = tanggalWita(Date.now()).slice(0, 7);
      const ketuk = await median(5, async (putaran) => {
        const hari = 10 + putaran;
        const ketukan = () => press(page, new RegExp(`\\b${hari} .*rencana$`));
        const ms = await timeToAnswer(page, ketukan, `Tugas ${bulan}-${hari}`);
        await settle();
        return ms;
      });
      report({ what: 'tap on a day', value: ketuk, goal: 90 });
    },
  },
  {
    name: 'details of the points, 500 reports',
    role: 'TL_UP3',
    server: { jumlahLaporan: 4000 },
    async run({ page, settle, report }) {
      await page.goto('/peringkat-petugas?modul=eksekusi_row&ulpPetugas=Lawaro%20Kota&periode=Semua%20Periode');
      await settle();
      let kosong = 0;
      await longestTask(page, async () => (kosong = await gulirCepat(page)));
      report({ what: 'empty frames while scrolling', value: kosong, goal: 0, unit: 'of 240' });
    },
  },
];

import * as v from 'valibot';

import { dalamLingkup } from '../../accounts/lingkup';
import { TEBAKAN_DAFTAR } from '../../accounts/roles';
import { type Feature } from '../../core/feature';
import { page, pageQuery } from '../../core/page';
import { route } from '../../core/router';
import { byId, records } from '../../core/state';
import { tanggalWita } from '../../demo/waktu';
import { jenisCari } from '../cari/jenis';
import { periodeQuery, terbaruDulu } from '../laporan/baca';
import { type Laporan } from '../laporan/laporan';
import {
  bisaMenggerakkan,
  digerakkan,
  ikutiLaporan,
  peristiwaLaporan,
  type PeristiwaLaporan,
} from '../laporan/riwayat';
import { temuanDemo } from '../temuan/buat';
import { laporanBerlaku } from '../temuan/rantai';
import { temuanDitugaskan } from './demo/temuan';
import { buatWorkOrder } from './demo/work-order';
import { kotakTugas } from './kotak-tugas';
import { buka, tulisWorkOrder } from './tulis';
import { usulanWo } from './usulan';
import { JENIS_WO, menjawabWo, PEMBACA_WO, pencariLaporan, terlambat, woDijawab, type WorkOrder } from './work-order';

declare module '../../core/state' {
  interface State {
    workOrder: Map<string, WorkOrder>;
    /** The last number that was given out. */
    nomorWorkOrder: number;
  }
}

const filter = v.optional(v.string());
const listQuery = v.object({ status: filter, modul: filter, jaringan: filter, ...periodeQuery, ...pageQuery(10_000) });

const PUTUSAN = ['approve', 'reject', 'reopen'];

/** A report as its work order lists it. */
function tertaut({ id, idLaporan, status, tanggal, createdByName, keterangan, mode, data, workflowHistory }: Laporan) {
  const putusan = [...workflowHistory].reverse().find(({ action }) => PUTUSAN.includes(action));
  return {
    id,
    idLaporan,
    status,
    tanggal,
    createdByName,
    keterangan,
    waktu: (data as { waktu?: string } | undefined)?.waktu ?? null,
    mode: mode ?? null,
    ...(putusan && { keputusan: { aksi: putusan.action, oleh: putusan.byName, catatan: putusan.note } }),
  };
}

const ringkas = (wo: WorkOrder, laporan: readonly Laporan[], sekarang: number) => ({
  ...wo,
  jumlahLaporan: laporan.length,
  statusLaporan: laporan.at(-1)?.status ?? null,
  terlambat: terlambat(wo, sekarang),
});

/** The status that work takes over from its report. It is open again when that report is withdrawn or deleted. */
const statusDari = ({ to }: PeristiwaLaporan) => (to === null || to === 'DRAFT' ? 'DELEGASI' : to);

export const workOrder: Feature = [
  records('workOrder', (seed) => byId(seed.demo ? buatWorkOrder(seed) : [])),
  records('nomorWorkOrder', ({ state }) => state.workOrder.size),
  temuanDemo.add(temuanDitugaskan),
  kotakTugas,
  ...tulisWorkOrder,
  ...usulanWo,

  ...[true, false].map((jaringan) =>
    jenisCari.add({
      jenis: jaringan ? 'work-order-jaringan' : 'work-order-gardu',
      label: jaringan ? 'Work Order Jaringan' : 'Work Order Gardu',
      rekaman: (state) => [...state.workOrder.values()].filter(({ modul }) => JENIS_WO[modul].jaringan === jaringan),
      medan: ['kode', 'kodeGardu', 'segmen', 'penyulang', 'ulp', 'catatan'],
    }),
  ),

  route('GET /api/work-order', { query: listQuery, guess: TEBAKAN_DAFTAR }, ({ query, state, user, now }) => {
    const { status, modul, jaringan, from, to } = query;
    const terpilih = (daftar: string | undefined, nilai: string) => !daftar || daftar.split(',').includes(nilai);
    const cocok = [...state.workOrder.values()].filter((wo) => {
      const hari = tanggalWita(Date.parse(wo.createdAt));
      return (
        PEMBACA_WO.includes(user.role) &&
        dalamLingkup(user, wo) &&
        terpilih(status, wo.status) &&
        terpilih(modul, wo.modul) &&
        (jaringan === '1' || !JENIS_WO[wo.modul].jaringan) &&
        from <= hari &&
        hari <= to
      );
    });
    const laporan = pencariLaporan(state);
    const halaman = page(
      'rows',
      cocok.sort((a, b) => terbaruDulu(a.createdAt, b.createdAt)),
      query,
    );
    return { ...halaman, rows: (halaman.rows as WorkOrder[]).map((wo) => ringkas(wo, laporan(wo), now())) };
  }),

  route('GET /api/work-order/:id', {}, ({ params, ...call }) => {
    const wo = buka(call, params.id);
    const laporan = pencariLaporan(call.state)(wo);
    return { ...ringkas(wo, laporan, call.now()), laporan: laporan.map(tertaut) };
  }),

  // A work order follows the review of its report, and so does the finding that it was made from.
  peristiwaLaporan.add((peristiwa, { state, user, now }) => {
    const { laporan, from, to } = peristiwa;
    const wo = state.workOrder.get(laporan.workOrderId as string) ?? woDijawab(state, laporan, from === 'CLOSED');
    if (!wo || !bisaMenggerakkan(peristiwa) || wo.status === 'CANCELLED') return;
    const menjawab = menjawabWo(state, wo, peristiwa);
    // A report that was moved to another substation gives the work order back.
    if (menjawab ? from === to : !digerakkan(wo, laporan)) return;
    const temuan = state.temuan.get(wo.temuanId ?? '');
    // A report that names the finding moves it by itself, and other kinds of reports may answer it too.
    const lewatTemuan = !!laporan.temuanId && !!temuan;
    const semua = lewatTemuan ? laporanBerlaku(state, temuan) : pencariLaporan(state)(wo);
    const jawaban = { laporan, status: menjawab ? statusDari(peristiwa) : 'DELEGASI', semua } as const;
    const siapa = { oleh: user, saat: now() };
    ikutiLaporan(wo, jawaban, siapa);
    if (temuan && !lewatTemuan) ikutiLaporan(temuan, jawaban, siapa);
  }),
];

import { found } from '../../core/checks';
import { type Feature } from '../../core/feature';
import { route } from '../../core/router';
import { byId, records } from '../../core/state';
import { tanggalWita } from '../../demo/waktu';
import { periksaLingkup } from '../laporan/hak';
import { cariKeluarga } from '../laporan/keluarga';
import { peristiwaLaporan, tambahLangkah } from '../laporan/riwayat';
import { buatWorkOrder } from './demo';
import { type WorkOrder } from './work-order';

declare module '../../core/state' {
  interface State {
    workOrder: Map<string, WorkOrder>;
  }
}

const BERAKHIR = ['CLOSED', 'DITOLAK', 'CANCELLED'];

export const workOrder: Feature = [
  records('workOrder', (seed) => byId(seed.demo ? buatWorkOrder(seed) : [])),

  route('GET /api/work-order/:id', {}, ({ params, state, user, now }) => {
    const wo = found(state.workOrder.get(params.id), 'Work Order');
    periksaLingkup(user, { up3: wo.up3, ulp: wo.ulp });
    const laporan = [...state.laporan[cariKeluarga(wo.modul)!].values()]
      .filter(({ workOrderId }) => workOrderId === wo.id)
      .map(({ id, idLaporan, status, tanggal, createdByName, keterangan }) => ({
        id,
        idLaporan,
        status,
        tanggal,
        createdByName,
        keterangan,
      }));
    return {
      ...wo,
      laporan,
      jumlahLaporan: laporan.length,
      statusLaporan: laporan.at(-1)?.status ?? null,
      terlambat: !BERAKHIR.includes(wo.status) && wo.tenggat !== null && wo.tenggat < tanggalWita(now()),
    };
  }),

  // A work order follows the review of its report, and is open again when that report is withdrawn or deleted.
  peristiwaLaporan.add(({ laporan, from, to }, { state, user, now }) => {
    const wo = typeof laporan.workOrderId === 'string' ? state.workOrder.get(laporan.workOrderId) : undefined;
    if (!wo || from === null || from === to || wo.status === 'CANCELLED') return;
    const status = to === null || to === 'DRAFT' ? 'DELEGASI' : to;
    if (status === wo.status) return;
    tambahLangkah(
      wo,
      { action: 'auto_transition', to: status, note: laporan.idLaporan, via: 'api' },
      { oleh: user, saat: now() },
    );
  }),
];

import { lepasTemuanOpen } from '@/features/fokus/data/lepas-temuan-open';
import { batalkanPengingatFokus } from '@/features/fokus/pengingat/terapkan';
import { jagaSalinanInspeksi } from '@/features/inspeksi-gardu/data/salinan';
import { pengikutInspeksi } from '@/features/inspeksi-rutin/kirim/hapus-manual';
import { startSyncNotifications } from '@/features/notifikasi/notif-sinkron';
import { catatDilaporkan } from '@/features/work-order/data/dilaporkan';
import { JENIS_WO_HP, type ModulWo } from '@/features/work-order/jenis';
import { useAuth } from '@/shared/auth/store';
import { startFotoUploadWorker, tickSekali as kirimFoto } from '@/shared/foto-queue/worker/worker';
import { startOfflineFotoIndex } from '@/shared/foto/offline-index';
import { bacaDariServer } from '@/shared/laporan/baca-server';
import { tuntaskanPenghapusan } from '@/shared/laporan/hapus';
import { jagaSalinan, salinanTuntas } from '@/shared/laporan/jaga-salinan';
import { salinNomor } from '@/shared/laporan/nomor-salinan';
import { ikutiPenghapusan } from '@/shared/mutation-queue/pengikut-hapus';
import { startMutationWorker, tickSekali as kirimPerubahan } from '@/shared/mutation-queue/worker/worker';
import { setRecordReader } from '@/shared/offline/download';
import { REPORT_KINDS } from '@/shared/offline/server-record';
import { siapkanSaluran } from '@/shared/push/saluran';
import { resumeAll, startAutoResync } from '@/shared/sync/auto-resync';
import { startHousekeeping } from '@/shared/sync/housekeeping';
import { linkQueues } from '@/shared/sync/link-queues';

import { queryClient } from './query-client';
import { refreshListsAfterChanges } from './refresh-lists';

/** Few people record outages, so what reads them isn't loaded with the queues. */
async function salinGangguan(id: string): Promise<void> {
  const salinan = await import('@/features/gangguan/data/salinan');
  await salinan.salinGangguan(id);
}

async function catatDiGardu(kind: string, id: string): Promise<void> {
  const { catatPekerjaanDiGardu } = await import('@/features/fokus/data/gardu-dikerjakan');
  await catatPekerjaanDiGardu(kind, id, queryClient);
}

linkQueues();
setRecordReader(bacaDariServer);
// Here and not in `startQueues`, which a run without screens doesn't call.
jagaSalinanInspeksi();
jagaSalinan('gangguan_penyulang', salinGangguan);
for (const kind of ['pengukuran_gardu', 'inspeksi_gardu']) jagaSalinan(kind, (id) => catatDiGardu(kind, id));
for (const modul of Object.keys(JENIS_WO_HP) as ModulWo[]) {
  jagaSalinan(modul, async (id) => {
    const temuanId = await catatDilaporkan(modul, id, queryClient);
    if (temuanId) await lepasTemuanOpen(temuanId, queryClient);
  });
}
for (const kind of [...REPORT_KINDS, 'temuan']) jagaSalinan(kind, (id) => salinNomor(kind, id));
for (const kind of ['aset_gardu_create_request', 'aset_gardu_update_request']) {
  jagaSalinan(kind, async (id) => void (await bacaDariServer(kind, id)));
}

/** Nobody is reminded of the work of a user who has gone. */
function cancelRemindersOfGoneUser(): () => void {
  return useAuth.subscribe(({ user }, previous) => {
    if (previous.user && previous.user.id !== user?.id) void batalkanPengingatFokus();
  });
}

/** Sends what waits for the server, for as long as the app runs. Returns the function that ends it. */
export function startQueues(): () => void {
  void siapkanSaluran();
  const stops = [
    startFotoUploadWorker(),
    startAutoResync(),
    startHousekeeping(tuntaskanPenghapusan),
    startOfflineFotoIndex(),
    refreshListsAfterChanges(),
    startMutationWorker(),
    startSyncNotifications(),
    cancelRemindersOfGoneUser(),
    ikutiPenghapusan(pengikutInspeksi),
  ];
  return () => stops.forEach((stop) => stop());
}

/** Sends what is due now, also without screens. */
export async function deliverOnce(): Promise<void> {
  await resumeAll();
  await kirimPerubahan();
  await kirimFoto();
  // The phone may end the app as soon as this run is over.
  await salinanTuntas();
}

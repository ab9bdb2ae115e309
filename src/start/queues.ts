import { batalkanPengingatFokus } from '@/features/fokus/pengingat/terapkan';
import { fokusWajib, jenisFokus } from '@/features/fokus/peran';
import { catatanInspeksi } from '@/features/inspeksi-rutin/kirim/hapus-manual';
import { ikutiHasilTerlambat } from '@/features/inspeksi-rutin/kirim/hasil-terlambat';
import { startSyncNotifications } from '@/features/notifikasi/notif-sinkron';
import { notifications } from '@/platform/notifications';
import { canCreateInModule } from '@/shared/auth/roles';
import type { SessionUser } from '@/shared/auth/schemas';
import { useAuth } from '@/shared/auth/store';
import { isFotoWorkerTicking, startFotoUploadWorker, tickSekali as kirimFoto } from '@/shared/foto-queue/worker/worker';
import { startOfflineFotoIndex } from '@/shared/foto/offline-index';
import { bacaDariServer } from '@/shared/laporan/baca-server';
import { tuntaskanPenghapusan } from '@/shared/laporan/hapus';
import { salinanTuntas, susulkanYangDiterima } from '@/shared/laporan/jaga-salinan';
import { ikutiPenghapusan } from '@/shared/mutation-queue/catatan-fitur';
import {
  isMutationWorkerTicking,
  setSusulan,
  startMutationWorker,
  tickSekali as kirimPerubahan,
} from '@/shared/mutation-queue/worker/worker';
import { isOnline, onNetworkBack } from '@/shared/network/net';
import { setRecordReader } from '@/shared/offline/download';
import { siapkanSaluran } from '@/shared/push/saluran';
import { resumeAll, startAutoResync } from '@/shared/sync/auto-resync';
import { countOtherFotosWith, NO_OTHER_FOTOS } from '@/shared/sync/foto-lain';
import { startHousekeeping } from '@/shared/sync/housekeeping';
import { linkQueues } from '@/shared/sync/link-queues';

import { registerChangeRules } from './change-rules';
import { keepOfflineCopies } from './offline-copies';
import { refreshListsAfterChanges } from './refresh-lists';

linkQueues();
countOtherFotosWith(async (userId) => {
  if (!(await hasRequestPhotos(userId))) return NO_OTHER_FOTOS;
  const { latePhotos } = await import('./late-photos');
  return latePhotos.count(userId);
});
registerChangeRules();
setSusulan(susulkanYangDiterima);
setRecordReader(bacaDariServer);
// Here and not in `startQueues`, which a run without screens doesn't call.
keepOfflineCopies();

const fieldWork = ({ role }: SessionUser) => fokusWajib(role) && jenisFokus(role);

/**
 * Nobody is reminded of the work of a user who has gone, nor sees his notices or their number on the app's icon. Who was given
 * another role isn't reminded of his old work either: only the screen that shows it would take it back.
 */
function forgetNoticesOfGoneUser(): () => void {
  return useAuth.subscribe(({ user }, { user: previous }) => {
    if (!previous || user === previous) return;
    const hasGone = previous.id !== user?.id;
    if (hasGone || fieldWork(previous) !== fieldWork(user)) void batalkanPengingatFokus();
    if (!hasGone) return;
    notifications.setBadge(0).catch(() => {});
    notifications.dismissShown().catch(() => {});
  });
}

/** Whether saved requests still lack photos. Few phones have any, and only those load what sends and counts them. */
async function hasRequestPhotos(userId = useAuth.getState().user?.id): Promise<boolean> {
  const { formDraft } = await import('@/shared/form/draft');
  return (await formDraft.count('foto-pengajuan', userId)) > 0;
}

async function tidyUpRequestPhotos(): Promise<void> {
  if (!(await hasRequestPhotos())) return;
  const { latePhotos } = await import('./late-photos');
  await latePhotos.tidyUp();
}

/** Few people record outages, and only their phones load what that needs. */
async function prepareOutages(): Promise<void> {
  const { user, sesiServer } = useAuth.getState();
  if (!sesiServer || !isOnline() || !canCreateInModule(user?.role, 'gangguan')) return;
  const { fetchOutageCategories } = await import('./outage-categories');
  await fetchOutageCategories();
}

/** Finishes what was begun on the phone, and forgets what the server no longer wants. Never fails. */
async function tidyUpRecords(): Promise<void> {
  await tuntaskanPenghapusan();
  // A browser without a network can't load these.
  await tidyUpRequestPhotos().catch(() => {});
  await prepareOutages().catch(() => {});
}

/** Sends what waits for the server, for as long as the app runs. Returns the function that ends it. */
export function startQueues(): () => void {
  void siapkanSaluran();
  const stops = [
    startFotoUploadWorker(),
    startAutoResync(),
    startHousekeeping(tidyUpRecords),
    startOfflineFotoIndex(),
    refreshListsAfterChanges(),
    startMutationWorker(),
    startSyncNotifications(),
    forgetNoticesOfGoneUser(),
    ikutiPenghapusan(catatanInspeksi),
    ikutiHasilTerlambat(),
    onNetworkBack(() => void tidyUpRequestPhotos().catch(() => {})),
  ];
  return () => stops.forEach((stop) => stop());
}

async function sendDue(): Promise<void> {
  await resumeAll();
  await kirimPerubahan();
  await kirimFoto();
}

/** Sends what is due now, also without screens. */
export async function deliverOnce(): Promise<void> {
  const wasSending = isMutationWorkerTicking() || isFotoWorkerTicking();
  await sendDue();
  // What was on its way as this run began may have failed since. Its next try is seconds off, and the phone sleeps again by then.
  if (wasSending) await sendDue();
  // The phone may end the app as soon as this run is over.
  await salinanTuntas();
  // These photos go past the queues. If the phone was put away while they went, nothing else would send the rest for up to an hour.
  await tidyUpRequestPhotos().catch(() => {});
}

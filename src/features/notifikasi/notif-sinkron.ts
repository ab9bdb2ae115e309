import { appState } from '@/platform/app-state';
import { notifications } from '@/platform/notifications';
import { useAuth } from '@/shared/auth/store';
import { getDb } from '@/shared/db/sqlite';
import { getQueueStats } from '@/shared/foto-queue/queue/hitung';
import { failureText, log } from '@/shared/monitoring/log';
import { countMutations } from '@/shared/mutation-queue/queue/hitung';
import { daftarkanPushToken } from '@/shared/push/token';
import { QUEUE_TABLES } from '@/shared/sync/queue-changes';

const JARAK_PERIKSA_MS = 30_000;
const MINIMAL_DIUMUMKAN = 2;

/** The counts of both queues, over all users of this phone. */
interface Antrean {
  menunggu: number;
  /** How many items don't wait any more, although the server never accepted them. */
  ditolak: number;
}

async function hitungAntrean(): Promise<Antrean> {
  const [foto, mutasi] = await Promise.all([getQueueStats(), countMutations()]);
  // Photos that wait for a refused change count as refused: they leave the queue with it, which is no delivery.
  return {
    menunggu: foto.pending + foto.inProgress + mutasi.onItsWay,
    ditolak: foto.failed + foto.held + mutasi.refused,
  };
}

/** Null until the permission has been read. */
let diizinkan: boolean | null = null;
let terakhir: Antrean = { menunggu: 0, ditolak: 0 };
let berhenti: (() => void) | null = null;

// In front of the user the app itself shows how sending goes; only the server's notices are news.
notifications.setForegroundRule(({ fromServer }) => (fromServer ? 'banner' : 'list'));

/** Asks for the permission if it's missing. True when notices are allowed. Never fails. */
export async function requestNotificationPermission(): Promise<boolean> {
  try {
    diizinkan = await notifications.askPermission();
    // At the sign-in, the phone was not registered for the server's notices without the permission.
    if (diizinkan && useAuth.getState().sesiServer) void daftarkanPushToken();
    return diizinkan;
  } catch {
    return false;
  }
}

async function umumkan(jumlah: number): Promise<void> {
  diizinkan ??= await notifications.isAllowed().catch(() => false);
  if (!diizinkan) return;
  try {
    await notifications.post({
      title: 'Sinkron selesai',
      body: `${jumlah} item berhasil dikirim ke server.`,
      data: { deepLink: '/sync-status' },
    });
  } catch (failure) {
    log.warn('[notif] fire failed', { err: failureText(failure) });
  }
}

/** Counts the queues and gives the counts before and now. Null when they can't be read, which says nothing of them. */
async function hitungLagi(): Promise<{ sebelum: Antrean; kini: Antrean } | null> {
  const kini = await hitungAntrean().catch(() => null);
  if (!kini) return null;
  const sebelum = terakhir;
  terakhir = kini;
  return { sebelum, kini };
}

async function periksa(): Promise<void> {
  const hitungan = await hitungLagi();
  if (!hitungan || appState.current() === 'active') return;
  const { sebelum, kini } = hitungan;
  const semuaDiterima = kini.menunggu === 0 && kini.ditolak === sebelum.ditolak;
  if (semuaDiterima && sebelum.menunggu >= MINIMAL_DIUMUMKAN) await umumkan(sebelum.menunggu);
}

/**
 * Checks as soon as nothing waits any more, because Android holds the timer of the regular check while the screen is off.
 * A count that is only on its way down is not kept: the last one would always be 1.
 */
async function periksaBilaKosong(): Promise<void> {
  const kini = await hitungAntrean().catch(() => null);
  if (!kini) return;
  if (kini.menunggu === 0) await periksa();
  else if (kini.menunggu > terakhir.menunggu) terakhir = { ...terakhir, menunggu: kini.menunggu };
}

/** Tells the user when everything has been sent while the app was in the background. Returns the function that ends it. */
export function startSyncNotifications(): () => void {
  if (berhenti) return berhenti;
  let aktif = appState.current() === 'active';
  let berkala: ReturnType<typeof setInterval> | undefined;

  function mulai(): void {
    clearInterval(berkala);
    if (!aktif) berkala = setInterval(() => void periksa(), JARAK_PERIKSA_MS);
    void hitungLagi();
  }

  const berhentiMendengar = appState.subscribe((keadaan) => {
    if (aktif === (keadaan === 'active')) return;
    aktif = !aktif;
    mulai();
  });
  const berhentiMengikuti = getDb().onChange((table) => {
    if (!aktif && QUEUE_TABLES.includes(table)) void periksaBilaKosong();
  });
  mulai();

  berhenti = () => {
    clearInterval(berkala);
    berhentiMengikuti();
    berhentiMendengar();
    berhenti = null;
  };
  return berhenti;
}

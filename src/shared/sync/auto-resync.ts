import { appState } from '@/platform/app-state';
import { useAuth } from '@/shared/auth/store';
import { resumeAllForNetworkRecovery } from '@/shared/foto-queue/queue/ulang';
import { isFotoWorkerTicking, kickWorker } from '@/shared/foto-queue/worker/worker';
import { failureText, log } from '@/shared/monitoring/log';
import { kickMutationWorker } from '@/shared/mutation-queue/worker/worker';
import { isOnline, useNetStore } from '@/shared/network/net';
import { connectPowerSync, getPowerSync } from '@/shared/replica/powersync';
import { buatGerbangJeda } from '@/shared/util/pembanding';

/** Allows one run in 30 seconds. A run without a network doesn't count, because it achieves little. */
const gerbang = buatGerbangJeda(30_000);

let berjalan: Promise<void> | null = null;
/** Stops the watcher. Null while it's stopped. */
let hentikan: (() => void) | null = null;

/** Ends the photos' waits and wakes both workers and the replica. A caller during a run gets that run. Never fails. */
export function resumeAll(): Promise<void> {
  berjalan ??= jalankanResume().finally(() => (berjalan = null));
  return berjalan;
}

async function jalankanResume(): Promise<void> {
  if (isOnline()) gerbang.tandai(Date.now());
  try {
    // Photos that a running tick is uploading are left alone, or they would be sent twice.
    const foto = await resumeAllForNetworkRecovery({ sertakanInProgress: !isFotoWorkerTicking() });
    if (foto > 0) log.info('[auto-resync] queue rows reset to pending', { foto });
    kickWorker();
    kickMutationWorker();
    if (useAuth.getState().sesiServer) sambungkanReplika();
  } catch (failure) {
    log.warn('[auto-resync] resumeAll failed', { err: failureText(failure) });
  }
}

/** Nobody waits for the connection: on a weak signal it may take for ever, and the queues don't need it. */
function sambungkanReplika(): void {
  const { connected, connecting } = getPowerSync().status;
  if (connected || connecting) return;
  connectPowerSync().catch((failure: unknown) => {
    log.warn('[auto-resync] PS reconnect failed', { err: failureText(failure) });
  });
}

function picu(alasan: 'network reconnected' | 'Wi-Fi tersedia' | 'app foreground'): void {
  if (gerbang.boleh(Date.now())) {
    log.info(`[auto-resync] ${alasan} — resuming queues`);
    void resumeAll();
  } else {
    log.debug('[auto-resync] dilewati — baru saja jalan', { alasan });
  }
}

/** Resumes whenever the phone's situation gets better. Returns the function that ends it. */
export function startAutoResync(): () => void {
  if (hentikan) return hentikan;
  let { isConnected: tersambung, type: jenis } = useNetStore.getState();
  let keadaan = appState.current();

  const berhentiJaringan = useNetStore.subscribe(({ type }) => {
    const terjangkau = isOnline();
    if (terjangkau && !tersambung) picu('network reconnected');
    else if (terjangkau && type === 'wifi' && jenis !== 'wifi') picu('Wi-Fi tersedia');
    tersambung = terjangkau;
    jenis = type;
  });
  const berhentiAplikasi = appState.subscribe((baru) => {
    if (baru === 'active' && keadaan !== 'active') picu('app foreground');
    keadaan = baru;
  });
  hentikan = () => {
    hentikan = null;
    berhentiJaringan();
    berhentiAplikasi();
  };
  return hentikan;
}

import { appState } from '@/platform/app-state';
import { useAuth } from '@/shared/auth/store';
import { resumeAllForNetworkRecovery } from '@/shared/foto-queue/queue/ulang';
import { isFotoWorkerTicking, kickWorker } from '@/shared/foto-queue/worker/worker';
import { failureText, log } from '@/shared/monitoring/log';
import { endWaits } from '@/shared/mutation-queue/queue/kiriman';
import { kickMutationWorker } from '@/shared/mutation-queue/worker/worker';
import { isOnline, useNetStore } from '@/shared/network/net';
import { startPolling } from '@/shared/network/polling';
import { connectPowerSync, getPowerSync, reconnectPowerSync } from '@/shared/replica/powersync';
import { akhirTokenReplika } from '@/shared/replica/powersync-konektor';
import { MINUTE_MS } from '@/shared/util/durasi';
import { buatGerbangJeda } from '@/shared/util/pembanding';

/** Allows one run in 30 seconds. A run without a network doesn't count, because it achieves little. */
const gerbang = buatGerbangJeda(30_000);

const gerbangAliran = buatGerbangJeda(5 * MINUTE_MS);
/** The end of the token by which the stream was last found silent. */
let tokenTerbukti: number | null = null;

let berjalan: Promise<void> | null = null;
/** Stops the watcher. Null while it's stopped. */
let hentikan: (() => void) | null = null;

/** Ends the waits of both queues and wakes their workers and the replica. A caller during a run gets that run. Never fails. */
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
    await endWaits();
    kickWorker();
    kickMutationWorker();
    if (useAuth.getState().sesiServer) sambungkanReplika();
  } catch (failure) {
    log.warn('[auto-resync] resumeAll failed', { err: failureText(failure) });
  }
}

/**
 * Whether the stream to the replica has gone silent. A mobile link can die without closing, and the client then calls
 * itself connected for ever; but it has let its token run out. Each token proves that only once, some minutes apart: a
 * phone's clock may be wrong.
 */
function aliranBisu(sekarang: number): boolean {
  const akhir = akhirTokenReplika();
  if (akhir === null || sekarang < akhir + MINUTE_MS) return false;
  return akhir !== tokenTerbukti && gerbangAliran.boleh(sekarang);
}

/** Nobody waits for the connection: on a weak signal it may take for ever, and the queues don't need it. */
function sambungkanReplika(): void {
  const { connected, connecting } = getPowerSync().status;
  const sekarang = Date.now();
  if (connecting || (connected && !aliranBisu(sekarang))) return;
  if (connected) {
    log.warn('[auto-resync] aliran PS bisu — disambung ulang');
    tokenTerbukti = akhirTokenReplika();
    gerbangAliran.tandai(sekarang);
  }
  const sambung = connected ? reconnectPowerSync : connectPowerSync;
  sambung().catch((failure: unknown) => {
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
  // Somebody may keep the app open over a dead stream.
  const berhentiMemeriksa = startPolling(() => {
    if (isOnline() && useAuth.getState().sesiServer && getPowerSync().status.connected) sambungkanReplika();
  }, MINUTE_MS);
  hentikan = () => {
    hentikan = null;
    berhentiMemeriksa();
    berhentiJaringan();
    berhentiAplikasi();
  };
  return hentikan;
}

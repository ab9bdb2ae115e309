import { useAuth } from '@/shared/auth/store';
import { patientPurgeTime } from '@/shared/db/purge-time';
import { log } from '@/shared/monitoring/log';
import { isOnline, onNetworkBack } from '@/shared/network/net';
import { createQueueWorker } from '@/shared/network/queue-worker';

import { outboxFollowers } from '../followers';
import { _setKickFn } from '../queue/enqueue';
import { fetchDuePending } from '../queue/kiriman';
import { aturSiklusKonflik, purgeTerminal, rescueStuck } from '../queue/perawatan';
import type { MutationQueueRow } from '../row';
import { processBatch } from './kirim';

const JEDA_DEPAN_MS = 5000;
const JEDA_BELAKANG_MS = 30_000;
const JEDA_RAWAT_MS = 60_000;
const MACET_MS = 600_000;
const TRIES_IN_A_TICK = 3;

const worker = createQueueWorker({ foregroundMs: JEDA_DEPAN_MS, backgroundMs: JEDA_BELAKANG_MS, deliver: jalankan });
export const { kick: kickMutationWorker, tickSekali, isTicking: isMutationWorkerTicking } = worker;

/** Stops the worker. Null while it's stopped. */
let hentikan: (() => void) | null = null;
/** Rows may still be in flight, or accepted without anybody having heard, from before the app was killed. */
let adaSisa = true;
let susulkan: (() => Promise<void>) | null = null;

/** The time of the last upkeep, from `performance.now`, which can't be set back. */
let terakhirDirawat = -Infinity;

/**
 * Registered from above: follows what had been accepted just before the app was closed. It runs before the outbox forgets those
 * changes.
 */
export function setSusulan(registered: () => Promise<void>): void {
  susulkan = registered;
}

/** Delivers the outbox for as long as the app runs. Returns the function that stops it. */
export function startMutationWorker(): () => void {
  if (hentikan) return hentikan;
  const berhentiJaringan = onNetworkBack(kickMutationWorker, isOnline);
  _setKickFn(kickMutationWorker);
  log.info('mutation worker started', { interval: JEDA_DEPAN_MS });
  adaSisa = true;
  const berhenti = worker.start();
  hentikan = () => {
    hentikan = null;
    berhenti();
    berhentiJaringan();
    log.info('mutation worker stopped');
  };
  return hentikan;
}

async function jalankan(goesOn: () => boolean): Promise<void> {
  try {
    if (adaSisa) await lepaskanSisa();
    await purgeIfDue();
    if (!isOnline() || !useAuth.getState().sesiServer) return;
    const asked = new Set<string>();
    const tries = new Map<string, number>();
    while (await kirimBerikutnya(asked, tries)) if (!goesOn()) return;
  } catch (failure) {
    log.error('mutation worker tick error', failure);
  }
}

/**
 * Delivers the next batch. Returns whether to look for another: also a small one may have held rows of its lanes back. `tries` counts
 * how often each row went in this tick. Some may go again at once, but whatever brings a row back each time, the tick ends.
 */
async function kirimBerikutnya(asked: Set<string>, tries: Map<string, number>): Promise<boolean> {
  const batch = await fetchDuePending();
  const triesOf = ({ id }: MutationQueueRow) => tries.get(id) ?? 0;
  if (batch.every((row) => triesOf(row) >= TRIES_IN_A_TICK)) return false;
  for (const row of batch) tries.set(row.id, triesOf(row) + 1);
  log.debug('mutation worker tick', { count: batch.length });
  const lancar = await processBatch(batch, asked);
  outboxFollowers()?.wake();
  return lancar;
}

async function lepaskanSisa(): Promise<void> {
  try {
    await rescueStuck();
    await susulkan?.();
    adaSisa = false;
  } catch {
    // The next tick tries again: on a new phone the tables may not be there yet.
  }
}

async function purgeIfDue(): Promise<void> {
  if (performance.now() - terakhirDirawat < JEDA_RAWAT_MS) return;
  terakhirDirawat = performance.now();

  await bersihkan().catch((err: unknown) => log.warn('mutation queue purge gagal', { err }));
  await rescueStuck(MACET_MS).catch((err: unknown) => log.warn('mutation queue penyelamat in_flight gagal', { err }));
  await aturSiklusKonflik().catch((err: unknown) => log.warn('mutation queue siklus konflik gagal', { err }));
}

async function bersihkan(): Promise<void> {
  const removed = await purgeTerminal(undefined, await patientPurgeTime(useAuth.getState().user?.id));
  if (removed > 0) log.info('mutation queue purge', { removed });
}

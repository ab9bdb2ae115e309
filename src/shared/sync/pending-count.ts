import { useEffect } from 'react';
import { create } from 'zustand';

import { useAuth } from '@/shared/auth/store';
import { countFotosOfUser } from '@/shared/foto-queue/queue/hitung';
import { countMutations } from '@/shared/mutation-queue/queue/hitung';
import { startPolling } from '@/shared/network/polling';
import { getPowerSync } from '@/shared/replica/powersync';
import { samaDangkal } from '@/shared/util/pembanding';

import { countInTurn, onDiscard } from './discard-unsent';
import { countOtherFotos } from './foto-lain';
import { followQueues } from './queue-changes';

/** The signed-in user's work that is still on the phone. */
export interface SyncPendingCount {
  foto: number;
  /** Counted in `foto` too, but their report or edit was refused, so they aren't on their way. */
  fotoHeld: number;
  fotoFailed: number;
  /** Changes in the replica's own upload queue. */
  crud: number;
  mutation: number;
  mutationFailed: number;
  /** Being sent right now, and counted in `foto` and `mutation` too. */
  inFlight: number;
  total: number;
  /** Whose work was counted in full. Null before this user's first count. */
  milik: string | null;
}

/** Zero before the first sync: asking a replica that isn't open yet would load the sync client, which is large. */
async function hitungCrud(): Promise<number> {
  const replica = getPowerSync();
  return replica.status.hasSynced ? replica.countPendingWrites() : 0;
}

const NOT_COUNTED: SyncPendingCount = {
  foto: 0,
  fotoHeld: 0,
  fotoFailed: 0,
  crud: 0,
  mutation: 0,
  mutationFailed: 0,
  inFlight: 0,
  total: 0,
  milik: null,
};

const usePendingStore = create<SyncPendingCount>()(() => NOT_COUNTED);

/** Counts once. True when a count changed. While a queue can't be read, the last counts stay. */
export const bacaHitungan = () => countInTurn(hitungSemua);

async function hitungSemua(): Promise<boolean> {
  const userId = useAuth.getState().user?.id ?? '';
  try {
    const [foto, fotoLain, mutasi, crud] = await Promise.all([
      countFotosOfUser(userId),
      countOtherFotos(userId),
      countMutations(userId),
      hitungCrud().catch(() => 0),
    ]);
    const fotoFailed = foto.failed + fotoLain.failed;
    return simpanBilaBerubah({
      foto: foto.waiting + fotoLain.waiting,
      fotoHeld: foto.held + fotoLain.held,
      fotoFailed,
      crud,
      mutation: mutasi.unsettled,
      mutationFailed: mutasi.givenUp,
      inFlight: foto.inFlight + mutasi.inFlight,
      total: foto.waiting + fotoLain.waiting + fotoFailed + crud + mutasi.unsettled + mutasi.givenUp,
      milik: userId,
    });
  } catch {
    return false;
  }
}

const useDiscards = create(() => 0);
let justDiscarded = false;

/** Changes together with the counts whenever they may have fallen because work was deleted, and not delivered. */
export const useDiscardMark = (): number => useDiscards();

onDiscard({
  begin: () => (justDiscarded = true),
  end: () => (poller ? hitungSemua() : Promise.resolve()),
});

function simpanBilaBerubah(baru: SyncPendingCount): boolean {
  if (justDiscarded) useDiscards.setState((mark) => mark + 1);
  justDiscarded = false;
  if (samaDangkal(baru, usePendingStore.getState())) return false;
  usePendingStore.setState(baru);
  return true;
}

/** The polling intervals that the mounted screens have asked for. */
const intervals: number[] = [];
let poller: { intervalMs: number; stop: () => void } | null = null;

/** One poller serves all screens, at the shortest interval any of them wants. True when it began anew. */
function sesuaikanPoller(): boolean {
  const intervalMs = Math.min(...intervals);
  if (poller?.intervalMs === intervalMs) return false;
  poller?.stop();
  poller = null;
  if (intervals.length === 0) return false;
  const maxIntervalMs = Math.max(8 * intervalMs, 15_000);
  // Until the next poll, a screen would call sent what was only just saved.
  const stops = [startPolling(bacaHitungan, intervalMs, { maxIntervalMs }), followQueues(() => void bacaHitungan())];
  poller = { intervalMs, stop: () => stops.forEach((stop) => stop()) };
  return true;
}

export function useSyncPendingCount(intervalMs = 1500): SyncPendingCount {
  useEffect(() => {
    intervals.push(intervalMs);
    if (!sesuaikanPoller()) void bacaHitungan();
    return () => {
      intervals.splice(intervals.indexOf(intervalMs), 1);
      sesuaikanPoller();
    };
  }, [intervalMs]);

  const userId = useAuth((s) => s.user?.id ?? '');
  const counts = usePendingStore();
  // Until the next count, these are of whoever used the phone before.
  return counts.milik === userId ? counts : NOT_COUNTED;
}

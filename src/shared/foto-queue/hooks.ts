import { useCallback, useEffect, useEffectEvent, useState } from 'react';

import { useAuth } from '@/shared/auth/store';
import { useRecordChanges } from '@/shared/mutation-queue/use-record-changes';
import { isTerhubung } from '@/shared/network/net';
import { listKey, reuseEntries, sameMap, usePolledValue } from '@/shared/network/polled-value';
import { useLayarFokusAman } from '@/shared/network/polling';
import { samaDangkal, sidikBaris } from '@/shared/util/pembanding';

import { onFotoUploaded } from './acara';
import { enqueueFoto } from './enqueue';
import type { LaporanType } from './jenis';
import { fotoKey } from './kunci-slot';
import {
  countFotosOfColleagues,
  getFotoAntrean,
  getPendingCoverFotos,
  getPendingFotoForLaporan,
  getQueueStats,
  type FotoAntrean,
  type FotoQueueStats,
  type PendingFoto,
} from './queue/hitung';
import type { FotoEnqueueInput } from './validasi';

type Id = string | null | undefined;

/** Without a connection, a photo that has arrived is shown from the phone too. */
const sedangOffline = () => !isTerhubung();

/** Calls back each time a photo of that report has reached the server. */
export function useFotoUploadedListener(laporanId: Id, callback: () => void): void {
  const panggil = useEffectEvent(callback);
  useEffect(() => {
    if (!laporanId) return;
    return onFotoUploaded((acara) => {
      if (acara.laporanId === laporanId) panggil();
    });
  }, [laporanId]);
}

/** The newest photos of a report that the server may not have yet, by their files on the phone. */
export type PendingFotoOverride = { readonly [group in 'sebelum' | 'sesudah' | 'collage' | 'batang']?: string };

const TANPA_FOTO: PendingFotoOverride = {};
const TANPA_LAPORAN: ReadonlyMap<string, PendingFotoOverride> = new Map();

async function bacaOverride(laporanIds?: readonly string[]): Promise<ReadonlyMap<string, PendingFotoOverride>> {
  const rows = await getPendingCoverFotos(laporanIds, { includeRetained: sedangOffline() });
  const peta = new Map<string, PendingFotoOverride>();
  for (const { laporanId, group, localPath } of rows) {
    peta.set(laporanId, { ...peta.get(laporanId), [group]: localPath });
  }
  return peta;
}

/**
 * By report id, for the reports that have such photos. A long list gives no ids and gets every report of the queue, which
 * are far fewer. An entry keeps its identity until its own photos change.
 */
export function usePendingFotoOverrideBatch(laporanIds?: readonly string[]): ReadonlyMap<string, PendingFotoOverride> {
  const kunci = laporanIds ? listKey(laporanIds) : 'semua';
  return usePolledValue(
    {
      key: kunci && 'daftar',
      initial: TANPA_LAPORAN,
      read: async (current) => reuseEntries(current, await bacaOverride(laporanIds)),
      equal: sameMap,
    },
    500,
    { maxIntervalMs: 4000, pauseWhenBlurred: true, resetKey: kunci },
  );
}

export function usePendingFotoOverride(laporanId: Id): PendingFotoOverride {
  const peta = usePendingFotoOverrideBatch(laporanId ? [laporanId] : []);
  return peta.get(laporanId ?? '') ?? TANPA_FOTO;
}

const ANTREAN_KOSONG: FotoQueueStats = { pending: 0, held: 0, inProgress: 0, failed: 0, success: 0 };

/** Counts by status the queue's photos that the user sends, for one report or for all. */
export function useFotoQueueStats(laporanId?: string, intervalMs = 1000): FotoQueueStats {
  return usePolledValue(
    {
      key: `laporan ${laporanId}`,
      initial: ANTREAN_KOSONG,
      read: () => getQueueStats(laporanId, useAuth.getState().user?.id ?? ''),
      equal: samaDangkal,
    },
    intervalMs,
    { maxIntervalMs: Math.max(8 * intervalMs, 8000), pauseWhenBlurred: true, resetKey: laporanId },
  );
}

/** How many photos of a report look as if they had arrived, although they wait on this phone for the colleague who took them. */
export function useFotoRekan(laporanId: string): number {
  return usePolledValue(
    {
      key: laporanId,
      initial: 0,
      read: () => countFotosOfColleagues(laporanId, useAuth.getState().user?.id ?? ''),
      equal: Object.is,
    },
    3000,
    { maxIntervalMs: 12_000, pauseWhenBlurred: true, resetKey: laporanId },
  );
}

export type FotoDiHp = Pick<PendingFoto, 'localPath' | 'hash' | 'replaces'>;
/** The photos of a report that the phone has, by `fotoKey`. */
export type PetaFotoDiHp = ReadonlyMap<string, FotoDiHp>;

const TANPA_BERKAS: PetaFotoDiHp = new Map();

async function bacaPendingFoto(laporanType: LaporanType, laporanId: string): Promise<PetaFotoDiHp> {
  const rows = await getPendingFotoForLaporan(laporanType, laporanId, { includeRetained: sedangOffline() });
  return new Map(
    rows.map(({ group, index, subPath, localPath, hash, replaces }) => [
      fotoKey(group, index, subPath),
      { localPath, hash, replaces },
    ]),
  );
}

const JEDA_FOTO_MS = 3000;

/** How often a report's photos are looked for. Whoever saves an edit or comes back to the screen sees what is new at once. */
function useLajuFoto(laporanId: Id, intervalMs = JEDA_FOTO_MS) {
  const fokus = useLayarFokusAman();
  const perubahan = useRecordChanges(laporanId);
  return { maxIntervalMs: Math.max(4 * intervalMs, 12_000), resetKey: `${laporanId} ${fokus} ${perubahan}` };
}

/** Follows the photos of a report that the phone has. */
export function usePendingFotoMap(laporanType: LaporanType, laporanId: Id, intervalMs = JEDA_FOTO_MS): PetaFotoDiHp {
  const key = laporanId ? `${laporanType}:${laporanId}` : '';
  return usePolledValue(
    {
      key,
      initial: TANPA_BERKAS,
      read: async (current) => reuseEntries(current, await bacaPendingFoto(laporanType, laporanId ?? '')),
      equal: sameMap,
    },
    intervalMs,
    useLajuFoto(laporanId, intervalMs),
  );
}

const TANPA_ANTREAN: readonly FotoAntrean[] = [];
const sidikAntrean = (foto: readonly FotoAntrean[]) => sidikBaris(foto, ['id', 'status', 'localPath', 'parentChildId']);

/** Follows a report's photos as the form of its edit would find them in the queue. */
export function useFotoAntrean(laporanType: LaporanType, laporanId: string): readonly FotoAntrean[] {
  const key = `${laporanType}:${laporanId}`;
  return usePolledValue(
    {
      key,
      initial: TANPA_ANTREAN,
      read: () => getFotoAntrean(laporanType, laporanId),
      equal: (current, next) => sidikAntrean(current) === sidikAntrean(next),
    },
    JEDA_FOTO_MS,
    useLajuFoto(laporanId),
  );
}

/**
 * Queues photos and tells how that went. A failure is kept in `error`, and `enqueue` also rejects with it.
 * @public The app itself doesn't call it.
 */
export function useEnqueueFoto() {
  const [state, setState] = useState<{ isPending: boolean; error: unknown }>({ isPending: false, error: null });
  const enqueue = useCallback(async (input: FotoEnqueueInput) => {
    setState({ isPending: true, error: null });
    try {
      const hasil = await enqueueFoto(input);
      setState({ isPending: false, error: null });
      return hasil;
    } catch (error) {
      setState({ isPending: false, error });
      throw error;
    }
  }, []);
  return { ...state, enqueue };
}

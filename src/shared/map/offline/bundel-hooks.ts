import { useQuery } from '@tanstack/react-query';
import { useEffect } from 'react';
import { create } from 'zustand';

import { session } from '@/shared/auth/session';
import { jagaLayar } from '@/shared/ui/jaga-layar';

import {
  type BundelServer,
  clearLocalBundle,
  dariUnitLain,
  getLocalMeta,
  needsUpdate,
  offlineMapApi,
  type OfflineMapMeta,
} from './bundel';
import type { OfflineMapProgress } from './bundel-pasang';

const SEGAR_MS = 600_000;

export const useOfflineMapServer = () =>
  useQuery({ queryKey: ['offline-map', 'server-meta'], queryFn: () => offlineMapApi.getActive(), staleTime: SEGAR_MS });

/** What is installed on this phone. */
export function useOfflineMapLocal() {
  const { data, isLoading, refetch } = useQuery({ queryKey: ['offline-map', 'local'], queryFn: getLocalMeta });
  return { local: data ?? null, loading: isLoading, refetch };
}

/** `server` is undefined as long as it isn't known, also after a failure, and null when the user's unit has no map. */
export function useOfflineMapStatus() {
  const { data: server, isLoading } = useOfflineMapServer();
  const { local, loading, refetch } = useOfflineMapLocal();
  return {
    server,
    local,
    isUnitLain: dariUnitLain(local, server ?? null),
    needsUpdate: needsUpdate(local, server ?? null),
    isReady: !isLoading && !loading,
    refetchLocal: refetch,
  };
}

interface Unduhan {
  /** Stays after the end, until the next start or removal. */
  progress: OfflineMapProgress | null;
  downloading: boolean;
  error: string | null;
}

const TANPA_UNDUHAN: Unduhan = { progress: null, downloading: false, error: null };

/** One for the whole app, so that a screen that is opened again shows the download that is still running. */
const useUnduhan = create(() => TANPA_UNDUHAN);

async function start(server: BundelServer): Promise<void> {
  if (useUnduhan.getState().downloading) return;
  const ubah = useUnduhan.setState;
  const progress = { phase: 'downloading', pct: 0, bytesDone: 0, bytesTotal: server.sizeBytes } as const;
  ubah({ progress, downloading: true, error: null });
  const padamkan = jagaLayar('peta-offline');
  try {
    // Every map asks this file for what is installed, and few phones ever install one.
    const { downloadOfflineMap } = await import('./bundel-pasang');
    await downloadOfflineMap(server, await session.getToken(), (kini) => ubah({ progress: kini }));
  } catch (failure) {
    ubah({ error: failure instanceof Error ? failure.message : String(failure) });
  }
  padamkan();
  await cariTerpasang();
  ubah({ downloading: false });
}

async function clear(): Promise<void> {
  await clearLocalBundle();
  tetapkan(null);
  useUnduhan.setState(TANPA_UNDUHAN);
}

/** `start` never fails: it tells in `error` what went wrong. During a download it does nothing. */
export const useOfflineMapDownload = () => ({ ...useUnduhan(), start, clear });

/** Null: no offline map is installed. Undefined: nobody has looked yet. */
type Terpasang = OfflineMapMeta | null | undefined;

const useTerpasang = create<{ peta: Terpasang }>(() => ({ peta: undefined }));
let pencarian = 0;

function tetapkan(peta: Terpasang): void {
  pencarian += 1;
  useTerpasang.setState({ peta });
}

/** The former map holds until the answer is there, so that no screen goes blank meanwhile. */
async function cariTerpasang(): Promise<void> {
  pencarian += 1;
  const pencarianIni = pencarian;
  const peta = await getLocalMeta();
  if (pencarianIni === pencarian) tetapkan(peta);
}

/** The offline map for those that draw it. It follows each installation and removal, also on a map that is open. */
export function usePetaTerpasang(): Terpasang {
  const peta = useTerpasang((keadaan) => keadaan.peta);
  const belumDicari = peta === undefined;
  useEffect(() => {
    if (belumDicari) void cariTerpasang();
  }, [belumDicari]);
  return peta;
}

import { useQuery, useQueryClient, type QueryClient } from '@tanstack/react-query';
import { useMemo } from 'react';

import { isServersVerdict } from '@/shared/api/http';
import { useAuth } from '@/shared/auth/store';
import { TANPA_MENUNGGU, useTerhubung } from '@/shared/network/net';
import { bacaSalinan, buangSalinan, simpanSalinan } from '@/shared/offline/offline-cache';
import { SECOND_MS } from '@/shared/util/durasi';
import { whenIdle } from '@/shared/util/when-idle';

import { inspeksiRutinApi } from '../api';
import { ANTREAN_KOSONG, patroliKini, type JawabanServer } from '../aturan/patroli';
import { cariSesi } from '../aturan/sesi';
import type { StatusSesi } from '../rekaman';
import { cobaBacaDetail, type RingkasanSesi } from '../rekaman-server';
import { tanyaServer } from './antrean';
import { QK_INSPEKSI } from './kunci';
import { useMuatSesi } from './pulihkan';
import { useSesiInspeksi } from './sesi';
import { bagikanJawaban, useAntrean, useJawabanSegar } from './use-antrean';

const KIND_SALINAN = 'inspeksi_rutin_detail';

/** A gateway's 404 says nothing about the session, and must not take its copy from an officer in the field. */
const sudahTiada = (failure: unknown) => isServersVerdict(failure, 404);

/**
 * Has those lists read again that show a session as it was before somebody ended, cancelled, restored or deleted it. A deleted one
 * has no status.
 */
function segarkanDaftarLama(client: QueryClient, id: string, status: StatusSesi | null): void {
  void client.invalidateQueries({
    queryKey: QK_INSPEKSI.daftar,
    predicate({ state }) {
      const daftar = state.data as JawabanServer<readonly RingkasanSesi[]> | undefined;
      return daftar?.isi.some((sesi) => sesi.id === id && sesi.status !== status) ?? false;
    },
  });
}

async function tanyaDetail(client: QueryClient, id: string, salinanOffline: boolean) {
  const userId = useAuth.getState().user?.id;
  try {
    const detail = await inspeksiRutinApi.detail(id);
    segarkanDaftarLama(client, id, detail.inspeksi.status);
    // The screen is drawn first.
    if (salinanOffline) whenIdle(() => void simpanSalinan(KIND_SALINAN, id, detail, userId).catch(() => {}));
    return detail;
  } catch (failure) {
    if (sudahTiada(failure)) {
      segarkanDaftarLama(client, id, null);
      await buangSalinan(KIND_SALINAN, id).catch(() => {});
    }
    throw failure;
  }
}

async function bacaSalinanDetail(id: string) {
  const salinan = await bacaSalinan(KIND_SALINAN, id);
  const detail = cobaBacaDetail(salinan?.data);
  return salinan && detail ? { jawaban: { isi: detail, sebelum: ANTREAN_KOSONG }, disimpan: salinan.disimpan } : null;
}

/** One session as it is now, from the server's answer, from the kept copy of one, or from this phone. */
export function useDetailSesi(id: string | null | undefined, { salinanOffline = false } = {}) {
  useMuatSesi();
  const terhubung = useTerhubung();
  const userId = useAuth((state) => state.user?.id);
  const lokal = useSesiInspeksi((state) => (id && state.userId === userId ? cariSesi(state, id) : null));
  // Until the phone's own sessions are known, nobody can say that it doesn't have this one.
  const belumMuat = useSesiInspeksi((state) => !!id && !(state.siap && state.userId === userId));

  const sesiId = id ?? '';
  const client = useQueryClient();
  const kueri = {
    queryKey: QK_INSPEKSI.detail(sesiId),
    queryFn: () => tanyaServer(() => tanyaDetail(client, sesiId, salinanOffline)),
    staleTime: 30 * SECOND_MS,
    retry: (gagal: number, failure: unknown) => gagal < 1 && !sudahTiada(failure),
    structuralSharing: bagikanJawaban,
  };
  const bertanya = sesiId !== '' && terhubung;
  // The server is at work while the screen is still being drawn for the first time.
  if (bertanya && !client.getQueryState(kueri.queryKey)) void client.prefetchQuery(kueri);
  const server = useQuery({ ...kueri, enabled: bertanya });

  const tiada = server.error !== null && sudahTiada(server.error);
  // Also for a patrol that this phone has recorded: only the server gives it a number.
  const pakaiSalinan = salinanOffline && sesiId !== '' && !belumMuat && server.data === undefined && !tiada;
  const kueriSalinan = useQuery({
    ...TANPA_MENUNGGU,
    queryKey: QK_INSPEKSI.salinan(sesiId),
    queryFn: () => bacaSalinanDetail(sesiId),
    enabled: pakaiSalinan,
    staleTime: Infinity,
  });
  const salinan = pakaiSalinan ? (kueriSalinan.data ?? null) : null;

  const antrean = useAntrean(sesiId !== '')?.antrean;
  const segar = useJawabanSegar(server);
  const jawaban = tiada ? null : (server.data ?? salinan?.jawaban ?? null);
  const sesi = useMemo(
    () => patroliKini({ jawaban, segar, lokal, antrean: antrean ?? jawaban?.sebelum ?? ANTREAN_KOSONG }),
    [jawaban, segar, lokal, antrean],
  );
  return {
    sesi,
    /** The server's answer is in it, or a kept copy of one. */
    dariServer: jawaban !== null && (segar || !lokal),
    dariSalinan: salinan !== null && !lokal,
    /** When the shown copy was written, epoch milliseconds. */
    salinanDisimpan: lokal ? null : (salinan?.disimpan ?? null),
    lokal,
    isLoading: !lokal && !salinan && (belumMuat || server.isLoading || (pakaiSalinan && kueriSalinan.isLoading)),
    tanpaInternet: !terhubung || server.fetchStatus === 'paused',
    error: server.error,
    refetch: server.refetch,
  };
}

/** Fetches what screens show of sessions again, after one of them was managed. */
export function segarkanSetelahKelola(client: QueryClient, id: string): void {
  for (const queryKey of [QK_INSPEKSI.daftar, QK_INSPEKSI.detail(id), QK_INSPEKSI.aktifServer]) {
    void client.invalidateQueries({ queryKey });
  }
}

/** Forgets the offline copy of a session. */
export function buangSalinanDetailSesi(client: QueryClient, id: string): void {
  buangSalinan(KIND_SALINAN, id).catch(() => {});
  client.removeQueries({ queryKey: QK_INSPEKSI.salinan(id) });
}

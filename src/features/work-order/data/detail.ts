import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useMemo } from 'react';

import { normalizeError } from '@/shared/api/client';
import { serversStatus } from '@/shared/api/http';
import { TidakTersediaError } from '@/shared/laporan/baca-rekaman';
import { useOfflineFirst } from '@/shared/laporan/use-offline-first';
import { TANPA_MENUNGGU } from '@/shared/network/net';
import { removeCached } from '@/shared/offline/offline-cache';
import { getOfflineData } from '@/shared/offline/service';
import { listKind } from '@/shared/offline/write-cache';
import { isPlainObject, type PlainObject } from '@/shared/util/json';
import { toInstant } from '@/shared/util/wita';

import { workOrderApi } from '../api';
import { woTidakTersediaLagi } from '../aturan';
import { normalisasiDetail, normalisasiWorkOrder, type DetailWorkOrder } from '../rekaman';
import type { SumberDetailWo } from '../teks';
import { menjawab } from '../tugas/dijawab';
import { perubahanRekaman, type LaporanTugas } from '../tugas/dilaporkan';
import { normalisasiItemTugas, woRowDariItemTugas } from '../tugas/item';
import { useDitarik } from './ditarik';
import { KIND_CACHE_KOTAK_TUGAS, KIND_CACHE_WO, QK_WORK_ORDER } from './kunci';

/** The work order as the phone keeps it in its lists: in the task box, or beside an earlier detail. */
async function bacaCadanganDaftar(id: string): Promise<PlainObject | null> {
  const tugas = await getOfflineData(listKind(KIND_CACHE_KOTAK_TUGAS), `WO:${id}`);
  const item = normalisasiItemTugas(tugas?.data);
  const wo = item && woRowDariItemTugas(item);
  if (wo) return wo;
  const salinan = await getOfflineData(listKind(KIND_CACHE_WO), id);
  return isPlainObject(salinan?.data) ? salinan.data : null;
}

/**
 * The copy of a work order with the status that the task box has told since. The box is read much more often, and work that a
 * colleague has reported must not be offered again.
 */
function denganStatusTerbaru(salinan: DetailWorkOrder, daftar: PlainObject): DetailWorkOrder {
  const { status, statusLaporan, updatedAt } = normalisasiWorkOrder(daftar);
  const lebihBaru = toInstant(updatedAt).getTime() > toInstant(salinan.updatedAt).getTime();
  return lebihBaru ? { ...salinan, status, statusLaporan, updatedAt } : salinan;
}

const denganYangDitarik = (wo: DetailWorkOrder, ditarik: readonly LaporanTugas[]): DetailWorkOrder =>
  ditarik.reduce((kini, laporan) => {
    const milik = menjawab(laporan, { workOrderId: kini.id, temuanId: kini.temuanId });
    return { ...kini, ...(milik && perubahanRekaman('WO', kini, laporan)) };
  }, wo);

/** `bacaCadanganDaftar` for a screen. Without an id nothing is read. */
function useCadanganDaftar(id: string | null): PlainObject | null {
  const { data = null } = useQuery({
    queryKey: [...QK_WORK_ORDER.semua, 'cadangan', id],
    queryFn: () => bacaCadanganDaftar(id ?? ''),
    enabled: !!id,
    staleTime: 0,
    ...TANPA_MENUNGGU,
  });
  return data;
}

/** Takes a work order that the server no longer shows off the phone. */
function useBuangSalinan(id: string | null): void {
  const queryClient = useQueryClient();
  useEffect(() => {
    if (!id) return;
    Promise.all([removeCached(KIND_CACHE_WO, id), removeCached(KIND_CACHE_KOTAK_TUGAS, `WO:${id}`)])
      .then(() => queryClient.invalidateQueries({ queryKey: QK_WORK_ORDER.semua }))
      .catch(() => {});
  }, [id, queryClient]);
}

/** One work order: its offline copy at once, then the server's. */
export function useWorkOrderDetail(id: string | null) {
  const bacaan = useOfflineFirst({
    kind: KIND_CACHE_WO,
    resourceId: id,
    httpFetch: () => workOrderApi.detail(id ?? ''),
  });
  const galat = bacaan.httpError ?? bacaan.error;
  // A gateway's "not found" says nothing about the work order, and must not take it from an officer in the field.
  const status = serversStatus(galat);
  const tidakTersediaLagi = status !== undefined && woTidakTersediaLagi(status);
  const offline =
    bacaan.error instanceof TidakTersediaError || (!!bacaan.error && normalizeError(bacaan.error).isNetworkError);
  useBuangSalinan(tidakTersediaLagi ? id : null);
  const dariSalinan = bacaan.source === 'local' || bacaan.source === 'stale-http';
  const cadangan = useCadanganDaftar(dariSalinan || (offline && !bacaan.data) ? id : null);

  const ditarik = useDitarik();
  const row = tidakTersediaLagi ? null : (bacaan.data ?? cadangan);
  const data = useMemo(() => {
    const detail = row && normalisasiDetail(row);
    const terbaru = detail && dariSalinan && cadangan ? denganStatusTerbaru(detail, cadangan) : detail;
    return terbaru && denganYangDitarik(terbaru, ditarik);
  }, [row, dariSalinan, cadangan, ditarik]);
  function sumber(): SumberDetailWo {
    if (!row) return 'tidak-ada';
    if (row === cadangan) return 'cache-daftar';
    return bacaan.source === 'http' ? 'server' : 'cache';
  }
  return {
    data,
    sumber: sumber(),
    isLoading: bacaan.isLoading && !data,
    error: data ? null : bacaan.error,
    offlineTanpaSalinan: !data && offline,
    tidakTersediaLagi,
    refresh: bacaan.refresh,
  };
}

/*
 * Reads one work order for a screen, taking it from the server, from the detail copy on the phone
 * or, without a signal and without such a copy, from the row of a kept list. The hook passes its
 * fetch to the offline-first reader, picks one row from what comes back, normalises it and names
 * its source. An answer that means the work order is gone outweighs any copy: the row is dropped,
 * the copy is removed, and the queries under the shared key are then invalidated.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useMemo, useState } from 'react';

import { apiClient, normalizeError } from '@/shared/api/client';
import { TidakTersediaError } from '@/shared/laporan/baca-rekaman';
import { useOfflineFirst } from '@/shared/laporan/use-offline-first';
import { removeCached } from '@/shared/offline/offline-cache';
import { pathSegment } from '@/shared/offline/server-record';
import { getOfflineData } from '@/shared/offline/service';
import { listKind } from '@/shared/offline/write-cache';
import { isPlainObject, type PlainObject } from '@/shared/util/json';

import { woTidakTersediaLagi } from './aturan';
import { normalisasiDetail, type DetailWorkOrder } from './rekaman';
import type { SumberDetailWo } from './teks';

export const KIND_CACHE_WO = 'work_order';
export const QK_WORK_ORDER = { semua: ['work-order'] } as const;

export const workOrderApi = {
  async detail(id: string): Promise<DetailWorkOrder> {
    const { data } = await apiClient.get(`/api/work-order/${pathSegment(id)}`);
    return normalisasiDetail(isPlainObject(data) ? data : {});
  },
};

/** The work order as a row of a list that the phone keeps. Without an id nothing is read. */
function useCadanganDaftar(id: string | null): PlainObject | null {
  // The row is kept with its id, since the state outlives a change of id. After a switch from 'a'
  // to 'b' it still holds the row of 'a', and the comparison at the end gives null until 'b' has
  // been read.
  const [terbaca, setTerbaca] = useState<{ id: string; row: PlainObject } | null>(null);
  useEffect(() => {
    if (!id) return;
    // Each run of the effect has its own flag, so a slow read for an earlier id can't overwrite
    // the row of a later one.
    let diinginkan = true;
    getOfflineData(listKind(KIND_CACHE_WO), id)
      .then((salinan) => diinginkan && isPlainObject(salinan?.data) && setTerbaca({ id, row: salinan.data }))
      .catch(() => {});
    return () => {
      diinginkan = false;
    };
  }, [id]);
  return terbaca?.id === id ? terbaca.row : null;
}

/** Takes a work order that the server no longer shows off the phone. */
function useBuangSalinan(id: string | null): void {
  const queryClient = useQueryClient();
  useEffect(() => {
    if (!id) return;
    removeCached(KIND_CACHE_WO, id)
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
  const tidakTersediaLagi = !!galat && woTidakTersediaLagi(normalizeError(galat).status);
  const offline =
    bacaan.error instanceof TidakTersediaError || (!!bacaan.error && normalizeError(bacaan.error).isNetworkError);
  useBuangSalinan(tidakTersediaLagi ? id : null);
  const cadangan = useCadanganDaftar(offline && !bacaan.data ? id : null);

  const row = tidakTersediaLagi ? null : (bacaan.data ?? cadangan);
  const data = useMemo(() => row && normalisasiDetail(row), [row]);
  // The test for no row has to come first: with neither data nor a list row both sides of `row ===
  // cadangan` are null, and the source would read 'cache-daftar'.
  const sumber: SumberDetailWo = !row
    ? 'tidak-ada'
    : row === cadangan
      ? 'cache-daftar'
      : bacaan.source === 'http'
        ? 'server'
        : 'cache';
  return {
    data,
    sumber,
    isLoading: bacaan.isLoading && !data,
    error: data ? null : bacaan.error,
    offlineTanpaSalinan: !data && offline,
    tidakTersediaLagi,
    refresh: bacaan.refresh,
  };
}

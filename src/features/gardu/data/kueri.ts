import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useMemo } from 'react';

import { failureMessage, log } from '@/shared/monitoring/log';
import { isTerhubung } from '@/shared/network/net';
import { MINUTE_MS, SECOND_MS } from '@/shared/util/durasi';

import { fetchHealthIndexGardu, garduApi } from '../api';
import { QK_GARDU } from '../kunci';
import { BATAS_DAFTAR_GARDU } from '../rekaman';
import { garduRepo } from './repo';

const BATAS_SYNC = 5000;

const JARANG = { staleTime: MINUTE_MS, refetchOnWindowFocus: false, refetchOnMount: false };

/** The fallback table's rows at once. While connected, the server's are stored behind them and take their place. */
export function useGarduList(search?: string, { enabled = true } = {}) {
  const client = useQueryClient();
  const queryKey = [...QK_GARDU.semua, 'list', search ?? ''];

  async function segarkan() {
    try {
      const { gardu } = await garduApi.list({ search, limit: BATAS_DAFTAR_GARDU });
      await garduRepo.upsertMany(gardu);
      client.setQueryData(queryKey, await garduRepo.list({ search }));
    } catch (failure) {
      log.warn('background gardu fetch gagal', { error: failureMessage(failure) });
    }
  }

  async function queryFn() {
    const rows = await garduRepo.list({ search });
    if (isTerhubung()) void segarkan();
    return rows;
  }

  return useQuery({ ...JARANG, queryKey, queryFn, enabled });
}

/**
 * One substation, read like the list. When the table lacks it, the server is waited for, so that it isn't called
 * missing too soon.
 */
export function useGarduDetail(id: string | null | undefined) {
  const client = useQueryClient();
  const queryKey = [...QK_GARDU.semua, 'detail', id];

  async function segarkan(id: string) {
    try {
      await garduRepo.upsertMany([await garduApi.getById(id)]);
      const gardu = await garduRepo.getById(id);
      client.setQueryData(queryKey, gardu);
      return gardu;
    } catch (failure) {
      log.warn('background gardu detail fetch gagal', { id, error: failureMessage(failure) });
      return null;
    }
  }

  async function queryFn() {
    if (!id) return null;
    const lokal = await garduRepo.getById(id);
    const baru = isTerhubung() ? segarkan(id) : null;
    return lokal ?? baru;
  }

  return useQuery({ ...JARANG, queryKey, queryFn, enabled: !!id });
}

export function useAsetGarduHistory(id: string | null | undefined) {
  return useQuery({
    queryKey: [...QK_GARDU.semua, 'history', id],
    queryFn: () => garduApi.getHistory(id ?? ''),
    enabled: !!id,
    staleTime: 30 * SECOND_MS,
    refetchOnMount: 'always',
  });
}

export function useHealthIndexGardu(id: string | null | undefined) {
  return useQuery({
    queryKey: [...QK_GARDU.healthIndex, id ?? ''],
    queryFn: () => fetchHealthIndexGardu(id ?? ''),
    enabled: !!id,
    staleTime: 5 * MINUTE_MS,
  });
}

/** The download that the user asks for: one page of the register into the fallback table. */
export function useGarduSync() {
  const client = useQueryClient();
  return useMemo(
    () => ({
      syncAll: async (): Promise<{ count: number }> => {
        const { gardu } = await garduApi.list({ limit: BATAS_SYNC });
        await garduRepo.upsertMany(gardu);
        void client.invalidateQueries({ queryKey: QK_GARDU.semua });
        log.info('gardu manual sync complete', { count: gardu.length });
        return { count: gardu.length };
      },
    }),
    [client],
  );
}

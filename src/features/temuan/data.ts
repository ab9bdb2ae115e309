import { useQuery } from '@tanstack/react-query';

import type { ParamsDaftar } from '@/shared/laporan/bacaan';
import { MINUTE_MS } from '@/shared/util/durasi';

import { temuanApi } from './api';

const SEGAR_MS = 5 * MINUTE_MS;

export function useTemuanList(params: ParamsDaftar = {}, { enabled = true } = {}) {
  const queryKey = ['temuan', 'list', params];
  return useQuery({ queryKey, queryFn: () => temuanApi.list(params), staleTime: SEGAR_MS, enabled });
}

export function useTemuanDetail(temuanId: string | null | undefined) {
  const id = temuanId ?? '';
  const queryKey = ['temuan', 'detail', id];
  return useQuery({ queryKey, queryFn: () => temuanApi.get(id), staleTime: SEGAR_MS, enabled: id !== '' });
}

/** Reads the reports of a finding. It always asks the server again, because one may have been started just now. */
export function useTemuanLaporanChain(temuanId: string | null | undefined) {
  const id = temuanId ?? '';
  return useQuery({
    queryKey: ['temuan', 'laporan-chain', id],
    queryFn: () => temuanApi.getLaporanChain(id),
    staleTime: 0,
    refetchOnMount: 'always',
    refetchOnWindowFocus: 'always',
    enabled: id !== '',
  });
}

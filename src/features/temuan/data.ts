import { useQuery } from '@tanstack/react-query';

import { apiClient } from '@/shared/api/client';
import type { ParamsDaftar } from '@/shared/laporan/bacaan';
import { pathLaporan, REST_BASE } from '@/shared/laporan/modul';
import type { Laporan } from '@/shared/laporan/rekaman';
import { MINUTE_MS } from '@/shared/util/durasi';

import type { TemuanRecord } from './temuan';

const SEGAR_MS = 5 * MINUTE_MS;

/** The reports that were started from a finding, by their kind. */
export type RantaiLaporan = Record<'row' | 'p0' | 'jtmr', Laporan[]>;

export const temuanApi = {
  async list(params: ParamsDaftar = {}): Promise<{ temuan?: TemuanRecord[] }> {
    return (await apiClient.get(REST_BASE.temuan, { params })).data as { temuan?: TemuanRecord[] };
  },

  async get(id: string): Promise<TemuanRecord> {
    return (await apiClient.get(pathLaporan('temuan', id))).data as TemuanRecord;
  },

  async getLaporanChain(id: string): Promise<RantaiLaporan> {
    const data = (await apiClient.get(`${pathLaporan('temuan', id)}/laporan`)).data as Partial<RantaiLaporan>;
    return { row: data.row ?? [], p0: data.p0 ?? [], jtmr: data.jtmr ?? [] };
  },
};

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

import { apiClient } from '@/shared/api/client';
import type { ParamsDaftar } from '@/shared/laporan/bacaan';
import { pathLaporan, REST_BASE } from '@/shared/laporan/modul';

import { bacaDaftarTemuan, bacaRantai, bacaTemuan } from './rekaman';

export const temuanApi = {
  list: async (params: ParamsDaftar = {}) => bacaDaftarTemuan((await apiClient.get(REST_BASE.temuan, { params })).data),

  get: async (id: string) => bacaTemuan((await apiClient.get(pathLaporan('temuan', id))).data),

  getLaporanChain: async (id: string) => bacaRantai((await apiClient.get(`${pathLaporan('temuan', id)}/laporan`)).data),
};

import { apiClient } from '@/shared/api/client';
import { bacaDaftar } from '@/shared/laporan/baca-daftar';
import type { ParamsDaftar } from '@/shared/laporan/bacaan';
import { endpointForKind, pathOfKind } from '@/shared/offline/server-record';

import { bacaDaftarTemuan, bacaRantai, bacaTemuan } from './rekaman';

export const temuanApi = {
  list: async (params: ParamsDaftar = {}) =>
    bacaDaftar((await apiClient.get(pathOfKind('temuan'), { params })).data, 'temuan', bacaDaftarTemuan),

  get: async (id: string) => bacaTemuan((await apiClient.get(endpointForKind('temuan', id))).data),

  getLaporanChain: async (id: string) =>
    bacaRantai((await apiClient.get(`${endpointForKind('temuan', id)}/laporan`)).data),
};

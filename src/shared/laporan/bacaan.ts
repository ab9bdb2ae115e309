import { useQuery, type UseQueryResult } from '@tanstack/react-query';
import * as v from 'valibot';

import { apiClient } from '@/shared/api/client';
import { detailEndpoint, pathOfKind } from '@/shared/offline/server-record';
import { ruteModul, type ModulKerja } from '@/shared/schemas/modul';

import { bacaDaftar } from './baca-daftar';
import { bacaDaftarUtuh, dalamJawaban } from './salinan-daftar';
import type { Terbaca } from './waktu-baca';

const SEGAR_MS = 300_000;

export type ParamsDaftar = {
  ulp?: string;
  status?: string;
  /** Days as "YYYY-MM-DD", both included. */
  from?: string;
  to?: string;
  limit?: number;
  offset?: number;
  [lain: string]: string | number | boolean | null | undefined;
};

export interface JawabanDaftar<Baris> {
  total: number;
  count: number;
  limit: number;
  offset: number;
  laporan: Baris[];
}

export type ListQuery<Baris> = UseQueryResult<Terbaca<JawabanDaftar<Baris>>>;

/** How the reports of one module are read from the server. */
export interface Bacaan<Baris, Rekaman> {
  modul: ModulKerja;
  list: (params?: ParamsDaftar) => Promise<JawabanDaftar<Baris>>;
  get: (id: string) => Promise<Rekaman>;
  useList: (params?: ParamsDaftar, options?: { enabled?: boolean }) => ListQuery<Baris>;
}

/** How one record of any kind is read. It is the part of `Bacaan` that the screen of one record needs. */
export interface BacaanSatu<Rekaman, Modul extends string = string> {
  /** The record's type in the outbox and the offline copies. */
  modul: Modul;
  get: (id: string) => Promise<Rekaman>;
  /** See `bacaRekaman`. */
  barisUtuh?: boolean;
}

interface Skema<Baris, Rekaman> {
  daftar: v.GenericSchema<unknown, JawabanDaftar<Baris>>;
  satu: v.GenericSchema<unknown, Rekaman>;
}

/** The reads of a module. A read fails when its answer doesn't fit the schema, even if only one row is wrong. */
export function bacaanLaporan<Baris, Rekaman>(
  modul: ModulKerja,
  { daftar, satu }: Skema<Baris, Rekaman>,
): Bacaan<Baris, Rekaman> {
  async function list(params: ParamsDaftar = {}) {
    const { data } = await apiClient.get(pathOfKind(modul), { params });
    return bacaDaftar(data, 'laporan', (jawaban) => v.parse(daftar, jawaban));
  }

  async function get(id: string) {
    return v.parse(satu, (await apiClient.get(detailEndpoint(modul, id))).data);
  }

  function useList(params: ParamsDaftar = {}, { enabled = true } = {}) {
    const queryKey = [ruteModul(modul), 'list', params];
    // By default each new answer is compared with the old one in depth. For a long list that costs more than drawing it.
    const queryFn = () =>
      bacaDaftarUtuh({
        kind: modul,
        ambil: () => list(params),
        rows: ({ laporan }) => laporan as { id: string }[],
        // The server counts all reports that fit, also those that it leaves out.
        mencakup: (salinan, { laporan, total }) =>
          laporan.length >= total && dalamJawaban(salinan, params, laporan.length),
      });
    return useQuery({ queryKey, queryFn, staleTime: SEGAR_MS, structuralSharing: false, enabled });
  }

  return { modul, list, get, useList };
}

/*
 * Fetches substations, their history and their health index from the server. Lists and single
 * records must fit a schema, and a misfit rejects the call. History and health index instead pass
 * through `bukanPesan` and then a reader of their own. Ids and codes go through `pathSegment`
 * before they enter a path.
 */
import * as v from 'valibot';

import { apiClient } from '@/shared/api/client';
import { bukanPesan } from '@/shared/api/daftar-jawaban';
import { pathSegment } from '@/shared/offline/server-record';
import { garduListResponseSchema, garduSchema, type GarduListQuery } from '@/shared/schemas/gardu';

import { bacaHealthIndex } from './rekaman-health-index';
import { bacaRiwayat } from './rekaman-riwayat';

const BASE = '/api/aset-gardu';

const pathGardu = (id: string) => `${BASE}/${pathSegment(id)}`;

/** An answer that doesn't fit fails with the list of its faults as JSON, which the list screen counts. */
function periksa<Isi>(skema: v.GenericSchema<unknown, Isi>, data: unknown): Isi {
  const hasil = v.safeParse(skema, data);
  if (hasil.success) return hasil.output;
  // The list travels in the error's message, so whoever counts the faults has to parse that text;
  // its shape must stay.
  throw new Error(JSON.stringify(hasil.issues.map((issue) => ({ path: v.getDotPath(issue), message: issue.message }))));
}

export const garduApi = {
  list: async (params: GarduListQuery) =>
    periksa(garduListResponseSchema, (await apiClient.get(BASE, { params })).data),

  getById: async (id: string) => periksa(garduSchema, (await apiClient.get(pathGardu(id))).data),

  // The extra `by-kode` segment keeps a code from being read as an id.
  getByKode: async (kode: string) =>
    periksa(garduSchema, (await apiClient.get(`${BASE}/by-kode/${pathSegment(kode)}`)).data),

  getHistory: async (id: string) => bacaRiwayat(bukanPesan((await apiClient.get(`${pathGardu(id)}/history`)).data)),
};

export async function fetchHealthIndexGardu(id: string) {
  return bacaHealthIndex(bukanPesan((await apiClient.get(`${pathGardu(id)}/health-index`)).data));
}

/*
 * Reads the stock of one warehouse from the server and keeps each readable answer on the phone.
 * The hook runs two queries, one for the server and one for the saved copy, and prefers the
 * server's result.
 */
import { useQuery } from '@tanstack/react-query';

import { apiClient } from '@/shared/api/client';
import { ROLES, type Role } from '@/shared/auth/roles';
import { useAuth } from '@/shared/auth/store';
import { useTerhubung } from '@/shared/network/net';
import { bacaSalinan, simpanSalinan } from '@/shared/offline/offline-cache';
import { MINUTE_MS } from '@/shared/util/durasi';

import { bacaSisaStok, kunciUlp, type SisaStokUlp } from './stok';

export const PERAN_SISA_STOK: readonly Role[] = ROLES.filter((role) => role !== 'INSPEKTOR' && role !== 'PEGAWAI');

const JENIS_SALINAN = 'material-sisa-stok';

export interface HasilSisaStok {
  data: SisaStokUlp | null;
  /** The figures are those that the phone kept from an earlier answer. */
  dariSalinan: boolean;
}

async function ambilSisaStok(ulpKey: string, userId: string): Promise<SisaStokUlp | null> {
  const stok = bacaSisaStok((await apiClient.get('/api/material/sisa-stok', { params: { ulp: ulpKey } })).data);
  // Saving runs on the side: the answer is returned without waiting for it, and a failed save is
  // ignored.
  if (stok) simpanSalinan(JENIS_SALINAN, ulpKey, stok, userId).catch(() => {});
  return stok;
}

/** The stock of a ULP's warehouse, for the roles that may see it. All rows of a form share one request. */
export function useSisaStokMaterial(ulp: string | null | undefined): HasilSisaStok {
  // Empty without a user or for a role outside the list, which switches off both queries.
  const userId = useAuth(({ user }) => (PERAN_SISA_STOK.some((role) => role === user?.role) && user?.id) || '');
  const sesiServer = useAuth((state) => state.sesiServer);
  const terhubung = useTerhubung();
  const ulpKey = kunciUlp(ulp) ?? '';
  const boleh = userId !== '' && ulpKey !== '';
  // The user's id is part of the key, so an answer in the query cache isn't reused for another
  // user.
  const queryKey = ['material', 'sisa-stok', userId, ulpKey];

  const { data: dariServer } = useQuery({
    queryKey,
    queryFn: () => ambilSisaStok(ulpKey, userId),
    enabled: boleh && terhubung && sesiServer,
    staleTime: MINUTE_MS,
    retry: 1,
  });
  const { data: salinan } = useQuery({
    queryKey: [...queryKey, 'salinan'],
    // The copy passes through the same reader as an answer, so one with another shape counts as
    // none.
    queryFn: async () => bacaSisaStok((await bacaSalinan(JENIS_SALINAN, ulpKey))?.data),
    enabled: boleh && !dariServer,
    staleTime: Infinity,
  });
  // An unreadable answer is null, so the copy takes its place. While the first request is under
  // way the copy may show too, until the answer replaces it.
  return { data: dariServer ?? salinan ?? null, dariSalinan: !dariServer && !!salinan };
}

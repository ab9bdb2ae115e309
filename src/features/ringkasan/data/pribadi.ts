import { keepPreviousData, useQueries, useQuery, type QueryKey } from '@tanstack/react-query';

import { peringkatApi } from '@/features/peringkat/api';
import { MODUL_PAPAN, modulTerlihat } from '@/features/peringkat/aturan';
import { rencanaApi } from '@/features/rencana/api';
import { QK_RINGKASAN } from '@/shared/api/kunci-kueri';
import { canAccessModule, PERAN_RINGKASAN_KERJA, type Role } from '@/shared/auth/roles';
import { useTerhubung } from '@/shared/network/net';
import { MINUTE_MS } from '@/shared/util/durasi';

import { ambilCakupan, ambilModul, ambilSaluran, ambilTemuanSaya, ambilTugasSaya } from '../api';
import { modulUntuk, type ModulBerdata } from '../aturan/modul';

// These figures are asked for only with a connection. What was loaded before stays on the screen.

/** Days, both included. */
interface Rentang {
  from: string;
  to: string;
}

const QK_KERJA = [QK_RINGKASAN, 'kerja'] as const;
const QK_INSPEKSI = [QK_RINGKASAN, 'inspeksi'] as const;
const LIMA_MENIT = 5 * MINUTE_MS;

/** After midnight, yesterday's figures stay until today's are there, unless a new month or year begins with it. */
const selamaAwalnya =
  (from: string) =>
  <Data>(data: Data | undefined, sebelumnya: { queryKey: QueryKey } | undefined) =>
    sebelumnya?.queryKey.includes(from) ? data : undefined;

export const useTugasSaya = () =>
  useQuery({
    queryKey: [...QK_KERJA, 'tugas'],
    queryFn: ambilTugasSaya,
    enabled: useTerhubung(),
    staleTime: MINUTE_MS,
  });

export const useRencanaTim = ({ from, to }: Rentang) =>
  useQuery({
    queryKey: [...QK_KERJA, 'rencana', from, to],
    queryFn: () => rencanaApi.jendela({ from, to }),
    placeholderData: keepPreviousData,
    enabled: useTerhubung(),
    staleTime: MINUTE_MS,
  });

/** The board on which this crew's points are. Other roles earn none. */
function papanPeran(role: Role) {
  return PERAN_RINGKASAN_KERJA.includes(role) && canAccessModule(role, 'peringkat')
    ? modulTerlihat(role)[0]
    : undefined;
}

/** The user's place on the board of points; null for a role without one. */
export function usePoinSaya(role: Role, userId: string, { from, to }: Rentang) {
  const terhubung = useTerhubung();
  const papan = papanPeran(role);
  const { key: modul } = papan ?? MODUL_PAPAN[0]!;
  const { data } = useQuery({
    queryKey: [...QK_KERJA, 'poin', papan?.key ?? '', from, to],
    queryFn: () => peringkatApi.papan({ modul, from, to }),
    placeholderData: selamaAwalnya(from),
    enabled: terhubung && papan !== undefined,
    staleTime: LIMA_MENIT,
  });
  if (!papan) return null;
  return {
    baris: (!data?.perUlp && data?.peringkat.find((baris) => baris.userId === userId)) || null,
    jumlah: data?.peringkat.length ?? 0,
  };
}

/** The modules that this role may view, each with its figures as soon as they are there. */
export function usePemeliharaanSaya(role: Role, { from, to }: Rentang): ModulBerdata[] {
  const terhubung = useTerhubung();
  const modul = modulUntuk(role);
  const kueri = useQueries({
    queries: modul.map((satu) => ({
      queryKey: [...QK_KERJA, 'modul', satu.modul, from, to],
      queryFn: () => ambilModul(satu, { from, to }),
      enabled: terhubung,
      staleTime: MINUTE_MS,
    })),
  });
  return modul.map((satu, index) => ({ ...satu, data: kueri[index]?.data ?? null }));
}

export const useSaluranJtm = () =>
  useQuery({
    queryKey: [...QK_INSPEKSI, 'saluran'],
    queryFn: ambilSaluran,
    enabled: useTerhubung(),
    staleTime: LIMA_MENIT,
  });

export const useCakupanInspeksi = ({ from, to }: Rentang) =>
  useQuery({
    queryKey: [...QK_INSPEKSI, 'cakupan', from, to],
    queryFn: () => ambilCakupan(from, to),
    placeholderData: selamaAwalnya(from),
    enabled: useTerhubung(),
    staleTime: MINUTE_MS,
  });

export function useTemuanSaya(userId: string, { from, to }: Rentang) {
  const terhubung = useTerhubung();
  return useQuery({
    queryKey: [...QK_INSPEKSI, 'temuan', userId, from, to],
    queryFn: () => ambilTemuanSaya({ from, to }),
    placeholderData: selamaAwalnya(from),
    enabled: terhubung && userId !== '',
    staleTime: MINUTE_MS,
  });
}

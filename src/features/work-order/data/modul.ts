import { useQuery } from '@tanstack/react-query';

import { useAuth } from '@/shared/auth/store';
import type { PeriodRange } from '@/shared/dashboard/periode';
import { TANPA_MENUNGGU } from '@/shared/network/net';
import { SECOND_MS } from '@/shared/util/durasi';

import { workOrderApi } from '../api';
import type { WorkOrder } from '../rekaman';
import { JENIS_PER_KELOMPOK, type KelompokWo } from '../statistik';
import { QK_WORK_ORDER } from './kunci';

const PER_HALAMAN = 200;
const MAKS = 4000;

export interface HasilModulWo {
  rows: readonly WorkOrder[];
  /** How many work orders the server has. */
  total: number;
  /** How many of these were read. */
  dibaca: number;
  terpotong: boolean;
}

/** Reads one page after the other. A work order that is made meanwhile moves the pages, and one then stands on two. */
export async function bacaModulWo(kelompok: KelompokWo, { from, to }: PeriodRange): Promise<HasilModulWo> {
  const perId = new Map<string, WorkOrder>();
  let [total, dibaca] = [0, 0];
  for (let offset = 0; offset < MAKS; offset += PER_HALAMAN) {
    const halaman = await workOrderApi.daftar({
      modul: JENIS_PER_KELOMPOK[kelompok].join(),
      jaringan: 1,
      ...(from && { from }),
      ...(to && { to }),
      limit: PER_HALAMAN,
      offset,
    });
    total = halaman.total;
    dibaca += halaman.rows.length;
    for (const wo of halaman.rows) if (!perId.has(wo.id)) perId.set(wo.id, wo);
    if (halaman.rows.length < PER_HALAMAN || dibaca >= total) break;
  }
  return { rows: [...perId.values()], total, dibaca, terpotong: total > dibaca };
}

/** The work orders of a group that were made in a period. */
export function useModulWo(kelompok: KelompokWo, rentang: PeriodRange) {
  const userId = useAuth(({ user }) => user?.id ?? '');
  const { from = '', to = '' } = rentang;
  return useQuery({
    queryKey: [...QK_WORK_ORDER.semua, 'modul', kelompok, from, to, userId],
    queryFn: () => bacaModulWo(kelompok, rentang),
    enabled: userId !== '',
    staleTime: 30 * SECOND_MS,
    // Without a network the read fails at once, and the screen says so.
    ...TANPA_MENUNGGU,
    refetchOnReconnect: true,
    // Thousands of rows take longer to compare than to draw again.
    structuralSharing: false,
  });
}

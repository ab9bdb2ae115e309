import { useMemo } from 'react';

import { useAuth } from '@/shared/auth/store';
import { useKeptReports } from '@/shared/form/use-suggestions';

import { KIND_CACHE_KOTAK_TUGAS } from '../data/kunci';
import { normalisasiItemTugas } from '../tugas/item';
import { gabungSaran, saranCatatanRiwayat } from './catatan';

const KOTAK_TUGAS = [KIND_CACHE_KOTAK_TUGAS];

/** The given suggestions, and behind them what this user writes most often in the work orders that the phone keeps. */
export function useSaranCatatan(saran: readonly string[]): string[] {
  const nama = useAuth(({ user }) => user?.name);
  const { reports } = useKeptReports(KOTAK_TUGAS);
  return useMemo(() => {
    const riwayat = reports.flatMap((row) => {
      const tugas = normalisasiItemTugas(row);
      return tugas?.sumber === 'WO' ? { createdByName: tugas.dibuatOleh, catatan: tugas.ringkasan } : [];
    });
    return gabungSaran([saran, saranCatatanRiwayat(riwayat, nama)]);
  }, [saran, reports, nama]);
}

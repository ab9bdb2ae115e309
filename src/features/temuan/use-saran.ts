import { useMemo } from 'react';

import { useSesiInspeksi } from '@/features/inspeksi-rutin/data/sesi';
import { useKeptReports } from '@/shared/form/use-suggestions';

import type { SaranTemuan } from './item';
import { bacaDariTemuan, saranJenisTemuan, type SumberSaran } from './saran';

const TANPA_BOBOT: readonly SumberSaran[] = [];
const JENIS_REKAMAN = ['temuan'];

/**
 * The kinds of finding that the user records most, for `TemuanItemsSection`. They come from the patrols and findings on
 * this phone. Records in `berbobot` count three times; the list must keep its identity while nothing changes.
 */
export function useSaranTemuan(berbobot: readonly SumberSaran[] = TANPA_BOBOT, batas = 12): readonly SaranTemuan[] {
  const { reports, userId } = useKeptReports(JENIS_REKAMAN);
  const riwayat = useSesiInspeksi((state) => (state.userId === userId ? state.riwayat : null));
  return useMemo(() => {
    const patroli = (riwayat ?? []).flatMap(({ hasil }) => hasil);
    return saranJenisTemuan(berbobot, [...patroli, ...bacaDariTemuan(reports, userId)], batas);
  }, [riwayat, reports, userId, berbobot, batas]);
}

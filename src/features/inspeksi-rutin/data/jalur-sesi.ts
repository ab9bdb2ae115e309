import { useDeferredValue, useMemo } from 'react';

import { useAsetJtmLines } from '@/features/aset-jtm/data/lines';
import type { JtmLine } from '@/features/aset-jtm/rekaman';

import { CELAH_SUSUR_BAWAAN_M, hitungPanjangSesi } from '../aturan/panjang';
import type { HasilInspeksi } from '../rekaman';

interface SesiDiukur {
  ulp: string | null | undefined;
  hasil: readonly HasilInspeksi[];
  /** The largest gap between two points that still counts as walked, when the server names one. */
  celahMeter?: number | null;
  /** The screen has slid in. Reading all lines would make it stutter. */
  sudahMasuk: boolean;
}

const BELUM_ADA: readonly JtmLine[] = [];
const BELUM_DIUKUR = hitungPanjangSesi([], BELUM_ADA, 0);

/**
 * The phone's lines, and how much of them a session has walked. Both come just after the session was first drawn, because
 * measuring takes longer than that.
 */
export function useJalurSesi({ ulp, hasil, celahMeter, sudahMasuk }: SesiDiukur) {
  const { lines: terbaca } = useAsetJtmLines({ hemat: true, enabled: sudahMasuk, ulp });
  const lines = useDeferredValue(terbaca, BELUM_ADA);
  const celah = celahMeter ?? CELAH_SUSUR_BAWAAN_M;
  const panjang = useMemo(
    () => (lines === BELUM_ADA ? BELUM_DIUKUR : hitungPanjangSesi(hasil, lines, celah)),
    [hasil, lines, celah],
  );
  return { lines, panjang };
}

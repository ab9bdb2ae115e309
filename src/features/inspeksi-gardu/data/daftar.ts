import { useCallback, useMemo } from 'react';

import type { KeadaanDaftar } from '@/components/daftar/KabarSalinan';
import type { Segar } from '@/components/daftar/segar';
import { useDaftarServer } from '@/components/daftar/use-daftar-server';
import { dalamRentang, type PeriodRange } from '@/shared/dashboard/periode';
import { UNSETTLED } from '@/shared/mutation-queue/row';
import { unwrapSnapshot } from '@/shared/offline/merge-pending';

import { inspeksiGarduApi } from '../api';
import { terapkanAntrean, type BarisAntrean } from '../aturan/antrean';
import { QK_INSPEKSI_GARDU } from '../kunci';
import { bacaBarisLaporan, RESOURCE_LAPORAN_GARDU, type LaporanInspeksiGardu, type Tier } from '../rekaman';
import { useAntreanLaporanGardu } from './antrean';

/** The inspections of one tier and period, as this phone knows them. */
export interface DaftarInspeksi extends KeadaanDaftar {
  /** The newest first. */
  rows: readonly BarisAntrean[];
  /** The server is asked for the first time, and there is nothing to show yet. */
  memuat: boolean;
  /** How many changes wait for the server. */
  antre: number;
  /** How many inspections the server has. Null before its answer. */
  total: number | null;
  segar: Segar;
}

const barisDariSalinan = (salinan: unknown) => bacaBarisLaporan(unwrapSnapshot(salinan));

export function useDaftarLaporanGardu(tier: Tier, { from: dari = '', to: sampai = '' }: PeriodRange): DaftarInspeksi {
  const mutasi = useAntreanLaporanGardu();
  const termasuk = useCallback(
    (row: LaporanInspeksiGardu) => row.tier === tier && dalamRentang(row.tanggalInspeksi, { from: dari, to: sampai }),
    [tier, dari, sampai],
  );
  const { items, jawaban, memuat, keadaan, segar } = useDaftarServer({
    kind: RESOURCE_LAPORAN_GARDU,
    queryKey: [...QK_INSPEKSI_GARDU, 'daftar', tier, dari, sampai],
    ambil: () => inspeksiGarduApi.daftar({ tier, dari, sampai }),
    termasuk,
    bacaSalinan: barisDariSalinan,
  });
  // A correction may have moved an inspection out of the period.
  const rows = useMemo(() => terapkanAntrean(items, mutasi).filter(termasuk), [items, mutasi, termasuk]);
  return {
    ...keadaan,
    rows,
    memuat: memuat && rows.length === 0,
    antre: mutasi.filter(({ status }) => UNSETTLED.includes(status)).length,
    total: jawaban?.total ?? null,
    segar,
  };
}

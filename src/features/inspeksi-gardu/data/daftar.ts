import { useQuery } from '@tanstack/react-query';
import { useCallback, useMemo } from 'react';

import type { KeadaanDaftar } from '@/components/daftar/KabarSalinan';
import type { Segar } from '@/components/daftar/segar';
import { galatKueri } from '@/shared/api/galat-kueri';
import { useAuth } from '@/shared/auth/store';
import { dalamRentang, type PeriodRange } from '@/shared/dashboard/periode';
import { useOfflineFirstList } from '@/shared/laporan/use-offline-first-list';
import { UNSETTLED } from '@/shared/mutation-queue/row';
import { useOnline } from '@/shared/network/net';
import { tanpaJawaban } from '@/shared/network/tanpa-jawaban';
import { unwrapSnapshot } from '@/shared/offline/merge-pending';
import { MINUTE_MS } from '@/shared/util/durasi';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { inspeksiGarduApi } from '../api';
import { terapkanAntrean, type BarisAntrean } from '../aturan/antrean';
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
  /** How many the server has. Null before its answer. */
  total: number | null;
  segar: Segar;
}

const idBaris = ({ id }: LaporanInspeksiGardu) => id;
const barisDariSalinan = (salinan: unknown) => bacaBarisLaporan(unwrapSnapshot(salinan));

export function useDaftarLaporanGardu(tier: Tier, { from: dari = '', to: sampai = '' }: PeriodRange): DaftarInspeksi {
  const userId = useAuth((state) => state.user?.id);
  const sesiServer = useAuth((state) => state.sesiServer);
  const bisaTanya = useOnline() && sesiServer;
  const mutasi = useAntreanLaporanGardu();

  const server = useQuery({
    queryKey: ['inspeksi-gardu-laporan', 'daftar', tier, dari, sampai],
    queryFn: () => inspeksiGarduApi.daftar({ tier, dari, sampai }),
    retry: 1,
    gcTime: 30 * MINUTE_MS,
    // Comparing a long answer with the one before costs more than drawing it.
    structuralSharing: false,
    enabled: bisaTanya,
  });

  const termasuk = useCallback(
    (row: LaporanInspeksiGardu) => row.tier === tier && dalamRentang(row.tanggalInspeksi, { from: dari, to: sampai }),
    [tier, dari, sampai],
  );
  const { items, cachedCount, refresh } = useOfflineFirstList<LaporanInspeksiGardu>({
    kind: RESOURCE_LAPORAN_GARDU,
    items: server.data?.rows,
    tanpaServer: tanpaJawaban(server),
    userId,
    getId: idBaris,
    mapSnapshot: barisDariSalinan,
    filterPending: termasuk,
    filterCached: termasuk,
  });
  // A correction may have moved an inspection out of the period.
  const rows = useMemo(() => terapkanAntrean(items, mutasi).filter(termasuk), [items, mutasi, termasuk]);
  const antre = mutasi.filter(({ status }) => UNSETTLED.includes(status)).length;

  const { refetch } = server;
  const mulai = useFungsiStabil(() => {
    refresh();
    // Without a network it would end only when that is back, so nobody waits for it.
    if (bisaTanya) void refetch();
  });
  return {
    rows,
    memuat: server.isLoading && rows.length === 0,
    galat: galatKueri(server),
    bisaTanya,
    dariCache: cachedCount > 0,
    antre,
    total: server.data?.total ?? null,
    segar: { berjalan: server.isFetching && !server.isLoading, mulai },
  };
}

import { useQuery } from '@tanstack/react-query';
import { useCallback, useMemo } from 'react';

import type { KeadaanDaftar } from '@/components/daftar/KabarSalinan';
import type { Segar } from '@/components/daftar/segar';
import { galatKueri } from '@/shared/api/galat-kueri';
import { useAuth } from '@/shared/auth/store';
import type { PeriodRange } from '@/shared/dashboard/periode';
import { useAntreanRekaman } from '@/shared/laporan/antrean-rekaman';
import { useOfflineFirstList } from '@/shared/laporan/use-offline-first-list';
import { UNSETTLED } from '@/shared/mutation-queue/row';
import { tanpaJawaban } from '@/shared/network/tanpa-jawaban';
import { MINUTE_MS } from '@/shared/util/durasi';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { gangguanApi } from '../api';
import { terapkanAntrean } from '../aturan/antrean';
import { RESOURCE_GANGGUAN } from '../aturan/dasar';
import { dalamPeriode } from '../aturan/ringkas';
import { bacaBarisServer, type BarisGangguan, type KategoriGangguan } from '../rekaman';
import { useBisaTanya, useKategoriGangguan } from './kategori';

/** The outages of a period, as this phone knows them. */
export interface DaftarGangguan extends KeadaanDaftar {
  /** The active ones, the latest first. */
  rows: readonly BarisGangguan[];
  dibatalkan: number;
  /** The server has said that the user may not record outages. */
  catatDitutup: boolean;
  /** The server is asked for the first time, and there is nothing to show yet. */
  memuat: boolean;
  /** How many changes wait for the server. */
  antre: number;
  segar: Segar;
}

const idBaris = ({ id }: BarisGangguan) => id;
const TANPA_KATEGORI: readonly KategoriGangguan[] = [];

export function useDaftarGangguan({ from: dari = '', to: sampai = '' }: PeriodRange): DaftarGangguan {
  const user = useAuth((state) => state.user);
  const bisaTanya = useBisaTanya();
  const semuaKategori = useKategoriGangguan().kategori;
  const mutasi = useAntreanRekaman(RESOURCE_GANGGUAN);
  // Only queued changes name their category by its id. Otherwise the categories' arrival would draw all anew.
  const kategori = mutasi.length > 0 ? semuaKategori : TANPA_KATEGORI;

  const server = useQuery({
    queryKey: ['gangguan', 'daftar', dari, sampai],
    queryFn: () => gangguanApi.daftar({ dari, sampai }),
    retry: 1,
    gcTime: 30 * MINUTE_MS,
    // Comparing a long answer with the one before costs more than drawing it.
    structuralSharing: false,
    enabled: bisaTanya,
  });

  const termasuk = useCallback(
    (baris: BarisGangguan) => dalamPeriode(baris, { from: dari, to: sampai }),
    [dari, sampai],
  );
  const { items, cachedCount, refresh } = useOfflineFirstList<BarisGangguan>({
    kind: RESOURCE_GANGGUAN,
    items: server.data?.rows,
    tanpaServer: tanpaJawaban(server),
    userId: user?.id,
    getId: idBaris,
    mapSnapshot: bacaBarisServer,
    filterPending: termasuk,
    filterCached: termasuk,
  });
  const { rows, dibatalkan } = useMemo(() => {
    // A change may have moved an outage out of the period.
    const semua = terapkanAntrean(items, mutasi, kategori, user ?? {}).filter(termasuk);
    const aktif = semua.filter(({ status }) => status === 'AKTIF');
    return { rows: aktif, dibatalkan: semua.length - aktif.length };
  }, [items, mutasi, kategori, user, termasuk]);

  const { refetch } = server;
  const mulai = useFungsiStabil(() => {
    refresh();
    // Without a network it would end only when that is back, so nobody waits for it.
    if (bisaTanya) void refetch();
  });
  return {
    rows,
    dibatalkan,
    catatDitutup: server.data?.bolehCatat === false,
    memuat: server.isLoading && rows.length === 0,
    galat: galatKueri(server),
    bisaTanya,
    dariCache: cachedCount > 0,
    antre: mutasi.filter(({ status }) => UNSETTLED.includes(status)).length,
    segar: { berjalan: server.isFetching && !server.isLoading, mulai },
  };
}

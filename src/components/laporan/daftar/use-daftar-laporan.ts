import { useCallback, useMemo } from 'react';

import type { Segar } from '@/components/daftar/segar';
import type { Periode } from '@/components/daftar/use-periode';
import { pesanGalatDaftar } from '@/shared/api/galat-kueri';
import { useAuth } from '@/shared/auth/store';
import { dalamRentang } from '@/shared/dashboard/periode';
import { useUlpScope } from '@/shared/dashboard/use-ulp-scope';
import type { Bacaan } from '@/shared/laporan/bacaan';
import {
  belumDihapus,
  dalamScope,
  denganStatusBaku,
  type Baris,
  type BarisLaporan,
} from '@/shared/laporan/baris-daftar';
import { useOfflineFirstList } from '@/shared/laporan/use-offline-first-list';
import { tanpaJawaban } from '@/shared/network/tanpa-jawaban';
import { ruteModul, type ModulKerja } from '@/shared/schemas/modul';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';
import type { UlpScope } from '@/shared/wilayah/scope';

export interface Daftar<T> {
  modul: ModulKerja;
  periode: Periode;
  /** Drafts, reports that wait in the outbox, the server's, and offline the copies of those. */
  rows: readonly T[];
  /** The period is being read for the first time. */
  memuat: boolean;
  /** Why the last read failed, in words for the user. */
  galat: string | null;
  segar: Segar;
}

/** A period is read whole, without pages, since the dashboard counts all of it. */
const BATAS_BARIS = 10_000;

const lolosBaku = (row: BarisLaporan, scope: UlpScope) => dalamScope(row, scope) && belumDihapus(row);
const idBaris = ({ id }: BarisLaporan) => id;

/**
 * The reports of one period, for both tabs. `lolos` picks among the server's rows, and must be a constant. What is only on
 * this phone is the user's own work, and is listed whatever its unit.
 */
export function useDaftarLaporan<Rekaman extends BarisLaporan>(
  modul: ModulKerja,
  api: Pick<Bacaan<Rekaman, unknown>, 'useList'>,
  periode: Periode,
  lolos: (row: Rekaman, scope: UlpScope) => boolean = lolosBaku,
): Daftar<Baris<Rekaman>> {
  const { from, to } = periode.rentang;
  const kueri = api.useList({ limit: BATAS_BARIS, from, to });
  const { data, isLoading, isFetching, refetch } = kueri;
  const scope = useUlpScope();
  const dariServer = useMemo(
    () => data?.laporan.filter((row) => lolos(row, scope)).map(denganStatusBaku),
    [data, lolos, scope],
  );

  const userId = useAuth(({ user }) => user?.id);
  // A copy may come from the unit that the user had before. His own work stays in sight.
  const terdaftar = useCallback(
    (row: BarisLaporan) =>
      dalamRentang(row.tanggal?.slice(0, 10) ?? '', { from, to }) &&
      (row.createdBy === userId || lolos(row as Rekaman, scope)),
    [from, to, userId, lolos, scope],
  );
  const gabungan = useOfflineFirstList<BarisLaporan>({
    kind: modul,
    draftModule: ruteModul(modul),
    items: dariServer,
    dibaca: data?.dibaca,
    tanpaServer: tanpaJawaban(kueri),
    getId: idBaris,
    userId,
    filterCached: terdaftar,
  });

  const mulai = useFungsiStabil(() => {
    gabungan.refresh();
    // A failed read doesn't reject: it comes back as the query's error.
    void refetch();
  });
  const rows = gabungan.items as Baris<Rekaman>[];
  const galat = pesanGalatDaftar(kueri);
  const berjalan = isFetching && !isLoading;
  return useMemo(
    () => ({ modul, periode, rows, memuat: isLoading, galat, segar: { berjalan, mulai } }),
    [modul, periode, rows, isLoading, galat, berjalan, mulai],
  );
}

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
  denganStatusBaku,
  terdaftar,
  type Baris,
  type BarisLaporan,
} from '@/shared/laporan/baris-daftar';
import { useOfflineFirstList } from '@/shared/laporan/use-offline-first-list';
import { useTanpaJawaban } from '@/shared/network/tanpa-jawaban';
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
  /** The server has given the period's reports. Until then nobody knows whether there are others than these. */
  terjawab: boolean;
  /** The server has older reports of the period than these. */
  terpotong: boolean;
  /** Why the last read failed, in words for the user. */
  galat: string | null;
  segar: Segar;
}

/** A period is read whole, without pages, since the dashboard counts all of it. */
const BATAS_BARIS = 10_000;

const idBaris = ({ id }: BarisLaporan) => id;

interface Saringan<Rekaman> {
  /** See `terdaftar`. It must be a constant. */
  seunit?: (row: Rekaman, scope: UlpScope) => boolean;
  denganTerhapus?: boolean;
}

/** The reports of one period, for both tabs. */
export function useDaftarLaporan<Rekaman extends BarisLaporan>(
  modul: ModulKerja,
  api: Pick<Bacaan<Rekaman, unknown>, 'useList'>,
  periode: Periode,
  { seunit, denganTerhapus = false }: Saringan<Rekaman> = {},
): Daftar<Baris<Rekaman>> {
  const { from, to } = periode.rentang;
  const kueri = api.useList({ limit: BATAS_BARIS, from, to });
  const { data, isLoading, isFetching, refetch } = kueri;
  const userId = useAuth(({ user }) => user?.id);
  const scope = useUlpScope();
  const lolos = useCallback(
    (row: Rekaman) => terdaftar(row, { userId, scope, seunit }) && (denganTerhapus || belumDihapus(row)),
    [userId, scope, seunit, denganTerhapus],
  );
  const dariServer = useMemo(() => data?.laporan.filter(lolos).map(denganStatusBaku), [data, lolos]);
  const salinanLolos = useCallback(
    (row: BarisLaporan) => dalamRentang(row.tanggal?.slice(0, 10) ?? '', { from, to }) && lolos(row as Rekaman),
    [from, to, lolos],
  );
  const gabungan = useOfflineFirstList<BarisLaporan>({
    kind: modul,
    draftModule: ruteModul(modul),
    items: dariServer,
    dibaca: data?.dibaca,
    tanpaServer: useTanpaJawaban(kueri, [modul, from, to]),
    getId: idBaris,
    userId,
    filterCached: salinanLolos,
  });

  const mulai = useFungsiStabil(() => {
    gabungan.refresh();
    // A failed read doesn't reject: it comes back as the query's error.
    void refetch();
  });
  const rows = gabungan.items as Baris<Rekaman>[];
  const galat = pesanGalatDaftar(kueri, { dariSalinan: !data && gabungan.cachedCount > 0 });
  const terjawab = data !== undefined;
  const terpotong = terjawab && data.laporan.length < data.total;
  const berjalan = isFetching && !isLoading;
  return useMemo(
    () => ({ modul, periode, rows, memuat: isLoading, terjawab, terpotong, galat, segar: { berjalan, mulai } }),
    [modul, periode, rows, isLoading, terjawab, terpotong, galat, berjalan, mulai],
  );
}

import { useCallback, useMemo } from 'react';

import type { Segar } from '@/components/daftar/segar';
import { pesanGalatDaftar } from '@/shared/api/galat-kueri';
import { useAuth } from '@/shared/auth/store';
import { dalamRentang, type PeriodRange } from '@/shared/dashboard/periode';
import { useUlpScope } from '@/shared/dashboard/use-ulp-scope';
import type { FormDraft } from '@/shared/form/draft';
import { terdaftar } from '@/shared/laporan/baris-daftar';
import { useOfflineFirstList } from '@/shared/laporan/use-offline-first-list';
import { useTanpaJawaban } from '@/shared/network/tanpa-jawaban';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { tanggalTemuan, temuanGardu, type BarisTemuan } from './daftar';
import { useTemuanList } from './data';

/** A period is read whole, without pages, since the dashboard counts all of it. */
const BATAS_BARIS = 10_000;

/** The list of the other object keeps 120 rows too, and must not take the place of these. */
const SALINAN_KEDUANYA = 240;

const idBaris = ({ id }: BarisTemuan) => id;

/** The form names its day otherwise. By the time of its save, a draft from before 8 in the morning would be yesterday's. */
const isiDraf = ({ tanggal }: FormDraft['data']) => ({ tanggalTemuan: tanggal });

interface DaftarTemuan {
  rows: readonly BarisTemuan[];
  /** The period is being read for the first time. */
  memuat: boolean;
  /** The server has given the period's findings. Until then nobody knows whether there are others than these. */
  terjawab: boolean;
  /** The server may have older findings of the period than these. */
  terpotong: boolean;
  /** Why the last read failed, in words for the user. */
  galat: string | null;
  segar: Segar;
}

/** The findings of a period on substations, or those on the network, as this phone knows them. */
export function useDaftarTemuan(gardu: boolean, { from, to }: PeriodRange): DaftarTemuan {
  const kueri = useTemuanList({ limit: BATAS_BARIS, objek: gardu ? 'GARDU' : 'JARINGAN', from, to });
  const { data, isLoading, isFetching, refetch } = kueri;
  const userId = useAuth(({ user }) => user?.id);
  const scope = useUlpScope();
  const lolos = useCallback((row: BarisTemuan) => terdaftar(row, { userId, scope }), [userId, scope]);
  const dariServer = useMemo(() => data?.temuan.filter(lolos), [data, lolos]);
  const salinanLolos = useCallback(
    (row: BarisTemuan) => dalamRentang(tanggalTemuan(row) ?? '', { from, to }) && lolos(row),
    [from, to, lolos],
  );
  const gabungan = useOfflineFirstList<BarisTemuan>({
    kind: 'temuan',
    bagian: gardu ? 'gardu' : 'jaringan',
    draftModule: 'temuan',
    items: dariServer,
    dibaca: data?.dibaca,
    tanpaServer: useTanpaJawaban(kueri, [gardu, from, to]),
    getId: idBaris,
    maksSalinan: SALINAN_KEDUANYA,
    userId,
    filterCached: salinanLolos,
    mapDraftData: isiDraf,
  });
  const rows = useMemo(() => gabungan.items.filter((row) => temuanGardu(row) === gardu), [gabungan.items, gardu]);

  const mulai = useFungsiStabil(() => {
    gabungan.refresh();
    // A failed read doesn't reject: it comes back as the query's error.
    void refetch();
  });
  const berjalan = isFetching && !isLoading;
  const segar = useMemo(() => ({ berjalan, mulai }), [berjalan, mulai]);
  const galat = pesanGalatDaftar(kueri, { dariSalinan: !data && gabungan.cachedCount > 0 });
  const terpotong = data !== undefined && data.temuan.length >= BATAS_BARIS;
  return { rows, memuat: isLoading, terjawab: data !== undefined, terpotong, galat, segar };
}

import { useQuery, type QueryKey } from '@tanstack/react-query';
import { useCallback } from 'react';

import { galatKueri } from '@/shared/api/galat-kueri';
import { useAuth } from '@/shared/auth/store';
import { useBisaTanya } from '@/shared/auth/use-bisa-tanya';
import { useUlpScope } from '@/shared/dashboard/use-ulp-scope';
import { terdaftar, type BarisLaporan } from '@/shared/laporan/baris-daftar';
import { bacaDaftarUtuh } from '@/shared/laporan/salinan-daftar';
import { useOfflineFirstList } from '@/shared/laporan/use-offline-first-list';
import type { Terbaca } from '@/shared/laporan/waktu-baca';
import { useTanpaJawaban } from '@/shared/network/tanpa-jawaban';
import { MINUTE_MS } from '@/shared/util/durasi';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import type { KeadaanDaftar } from './KabarSalinan';
import type { Segar } from './segar';

type BarisServer = Pick<BarisLaporan, 'id' | 'up3' | 'ulp' | 'createdBy'>;

interface Pilihan<Baris, Jawaban> {
  /** The records' type in the outbox and the offline copies. */
  kind: string;
  queryKey: QueryKey;
  ambil: () => Promise<Jawaban>;
  /** Whether a copy belongs to what was asked for. Keep it stable. */
  termasuk: (row: Baris) => boolean;
  bacaSalinan: (salinan: unknown) => Baris | null;
}

interface DaftarServer<Baris, Jawaban> {
  items: readonly Baris[];
  jawaban: Terbaca<Jawaban> | undefined;
  /** The server is asked for the first time. */
  memuat: boolean;
  keadaan: Omit<KeadaanDaftar, 'rows'>;
  segar: Segar;
}

const idBaris = ({ id }: { id: string }) => id;

/**
 * The server's rows for a list that lays the outbox over them itself. While they can't be had, the phone's copies stand in.
 */
export function useDaftarServer<Baris extends BarisServer, Jawaban extends { rows: Baris[]; total?: number }>(
  pilihan: Pilihan<Baris, Jawaban>,
): DaftarServer<Baris, Jawaban> {
  const { kind, queryKey, ambil, termasuk, bacaSalinan } = pilihan;
  const userId = useAuth(({ user }) => user?.id);
  const scope = useUlpScope();
  // The server knows the user's unit. Copies may come from the one that he had before.
  const salinanLolos = useCallback(
    (row: Baris) => termasuk(row) && terdaftar(row, { userId, scope }),
    [termasuk, userId, scope],
  );
  const bisaTanya = useBisaTanya();
  const server = useQuery({
    queryKey,
    queryFn: () =>
      bacaDaftarUtuh({
        kind,
        ambil,
        rows: ({ rows }) => rows,
        mencakup(salinan, { rows, total = 0 }) {
          // Of a long list, the server may send only the beginning.
          const row = total > rows.length ? null : bacaSalinan(salinan);
          return row !== null && termasuk(row);
        },
      }),
    retry: 1,
    gcTime: 30 * MINUTE_MS,
    // Comparing a long answer with the one before costs more than drawing it.
    structuralSharing: false,
    enabled: bisaTanya,
  });
  const { items, cachedCount, refresh } = useOfflineFirstList<Baris>({
    kind,
    userId,
    items: server.data?.rows,
    dibaca: server.data?.dibaca,
    tanpaServer: useTanpaJawaban(server, queryKey),
    getId: idBaris,
    mapSnapshot: bacaSalinan,
    filterPending: termasuk,
    filterCached: salinanLolos,
    lapisSendiri: true,
  });
  const { data, isLoading, isFetching, refetch } = server;
  const mulai = useFungsiStabil(() => {
    refresh();
    // Without a network it would end only when that is back, so nobody waits for it.
    if (bisaTanya) void refetch();
  });
  return {
    items,
    jawaban: data,
    memuat: isLoading,
    keadaan: { galat: galatKueri(server), bisaTanya, dariCache: cachedCount > 0, terjawab: data !== undefined },
    segar: { berjalan: isFetching && !isLoading, mulai },
  };
}

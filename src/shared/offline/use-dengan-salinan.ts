import { useQuery, type QueryKey } from '@tanstack/react-query';
import { useEffect, useState } from 'react';

import { galatKueri } from '@/shared/api/galat-kueri';
import { cakupanAkun } from '@/shared/auth/schemas';
import { useAuth } from '@/shared/auth/store';
import { MINUTE_MS } from '@/shared/util/durasi';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import {
  bacaSalinanJawaban,
  pilihJawaban,
  tulisSalinanJawaban,
  type JawabanTampil,
  type JenisJawaban,
  type SalinanJawaban,
} from './salinan-jawaban';

interface Pilihan<Data> {
  /** What the answer depends on; the kind, the user and their unit are added. */
  kunci: QueryKey;
  /** Fails for an answer that can't be shown. */
  ambil: () => Promise<Data>;
  /** Names the choice in its file, for example by the period's name instead of its days. */
  kunciSalinan: string;
  /** While it is false, nothing is asked or read. */
  aktif?: boolean;
  /** Whether the answer to that `kunci` may show until the present one is there. By default it may. */
  bolehTetap?: (kunciSebelumnya: QueryKey) => boolean;
}

export interface DenganSalinan<Data> extends JawabanTampil<Data> {
  /** There is nothing to show yet, and a request or the reading of the copy is under way. */
  memuat: boolean;
  /** A request runs. */
  berjalan: boolean;
  /** A request runs while the app still holds an answer of the server, to this choice or to the previous one. */
  memperbarui: boolean;
  /** Why the last request has failed, also while the next try waits for a network. */
  galat: unknown;
  /** Asks the server again at once. */
  refresh: () => void;
}

const PANJANG_AWALAN = 3;

/**
 * The server's answer to a choice of the signed-in user. Until it is there, or when it can't be had, the phone's copy of
 * an earlier answer shows. `jenis` must be a constant.
 */
export function useDenganSalinan<Data>(jenis: JenisJawaban<Data>, pilihan: Pilihan<Data>): DenganSalinan<Data> {
  const { kunci, ambil, kunciSalinan, bolehTetap = () => true } = pilihan;
  const userId = useAuth(({ user }) => user?.id ?? '');
  const cakupan = useAuth(({ user }) => (user ? cakupanAkun(user) : ''));
  const aktif = (pilihan.aktif ?? true) && userId !== '';

  // Stands before the query, so that the phone reads while the requests are still being made.
  const tempat = aktif ? `${userId} ${cakupan} ${kunciSalinan}` : null;
  const [terbaca, setTerbaca] = useState<{ tempat: string; salinan: SalinanJawaban<Data> | null } | null>(null);
  const salinanTerbaca = terbaca?.tempat === tempat;
  // After midnight a period's name stands for other days. Its copy has been written since it was last read.
  const permintaan = JSON.stringify(kunci);
  useEffect(() => {
    if (tempat === null) return;
    let diinginkan = true;
    void bacaSalinanJawaban(jenis, userId, kunciSalinan).then(
      (salinan) => diinginkan && setTerbaca({ tempat, salinan }),
    );
    return () => {
      diinginkan = false;
    };
  }, [jenis, userId, kunciSalinan, tempat, permintaan]);

  const kueri = useQuery<Data>({
    queryKey: [jenis.keluarga, userId, cakupan, ...kunci],
    queryFn: ambil,
    enabled: aktif,
    networkMode: 'offlineFirst',
    staleTime: MINUTE_MS,
    retry: 1,
    placeholderData: (data, sebelumnya) => {
      const lama = sebelumnya?.queryKey ?? [];
      // The observer remembers the answer of whoever was signed in before.
      return lama[1] === userId && bolehTetap(lama.slice(PANJANG_AWALAN)) ? data : undefined;
    },
  });
  const { data, isPlaceholderData, dataUpdatedAt, isFetching } = kueri;
  const jawaban = aktif && !isPlaceholderData ? data : undefined;

  useEffect(() => {
    if (jawaban === undefined) return;
    void tulisSalinanJawaban(jenis, userId, kunciSalinan, { data: jawaban, disimpan: dataUpdatedAt });
  }, [jenis, userId, kunciSalinan, jawaban, dataUpdatedAt]);

  const tampil = pilihJawaban({
    server: jawaban === undefined ? null : { data: jawaban, disimpan: dataUpdatedAt },
    salinan: salinanTerbaca ? terbaca.salinan : null,
    sebelumnya: (isPlaceholderData && data) || null,
    berjalan: isFetching,
  });
  const memuat = tampil.asal === null && aktif && (isFetching || !salinanTerbaca);
  return {
    ...tampil,
    memuat,
    berjalan: isFetching,
    memperbarui: isFetching && data !== undefined,
    galat: memuat ? null : galatKueri(kueri),
    refresh: useFungsiStabil(() => {
      if (aktif) void kueri.refetch();
    }),
  };
}

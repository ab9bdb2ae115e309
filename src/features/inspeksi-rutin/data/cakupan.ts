import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useMemo } from 'react';

import { keyValueStore } from '@/platform/key-value';
import { useAuth } from '@/shared/auth/store';
import { useTerhubung } from '@/shared/network/net';
import { MINUTE_MS } from '@/shared/util/durasi';
import { parseJson } from '@/shared/util/json';

import { inspeksiRutinApi } from '../api';
import { kunjunganSesi } from '../aturan/cakupan';
import { daftarSesiAktif } from '../aturan/sesi';
import type { Tier } from '../rekaman';
import { bacaKunjungan, type KunjunganSegmen } from '../rekaman-server';
import { QK_INSPEKSI } from './kunci';
import { useSesiInspeksi } from './sesi';

const kunciSalinan = (userId: string, tier?: Tier) => `inspeksi-rutin.cakupan.${userId}${tier ? `.tier${tier}` : ''}`;

async function bacaSalinan(userId: string, tier?: Tier): Promise<KunjunganSegmen[] | null> {
  const isi = parseJson((await keyValueStore.get(kunciSalinan(userId, tier)).catch(() => null)) ?? '');
  return Array.isArray(isi) ? bacaKunjungan(isi) : null;
}

async function tanyaCakupan(userId: string, tier?: Tier): Promise<KunjunganSegmen[]> {
  const kunjungan = await inspeksiRutinApi.cakupan(tier);
  keyValueStore.set(kunciSalinan(userId, tier), JSON.stringify(kunjungan)).catch(() => {});
  return kunjungan;
}

/** The visits of the user's own patrols that are on this phone. */
function useKunjunganHp(userId: string, tier: Tier): readonly KunjunganSegmen[] {
  const aktif = useSesiInspeksi((toko) => (toko.userId === userId && toko.siap ? toko.aktifTier : null));
  const riwayat = useSesiInspeksi(({ riwayat: semua }) => semua);
  return useMemo(
    () => (aktif ? kunjunganSesi([...daftarSesiAktif(aktif), ...riwayat], tier) : []),
    [aktif, riwayat, tier],
  );
}

/**
 * When each segment was last patrolled. The last known answer shows at once, also without a signal, and a patrol counts
 * before it is sent.
 */
export function useCakupanInspeksi(tier: Tier, aktif = true) {
  const client = useQueryClient();
  const userId = useAuth((state) => state.user?.id ?? '');
  const terhubung = useTerhubung();
  const dipakai = aktif && userId !== '';

  useEffect(() => {
    const queryKey = QK_INSPEKSI.cakupan(userId, tier);
    const belumAda = () => client.getQueryData(queryKey) === undefined;
    if (!dipakai || !belumAda()) return;
    let diinginkan = true;
    void bacaSalinan(userId, tier).then((salinan) => {
      // As old as can be, so that the server is asked all the same.
      if (salinan && diinginkan && belumAda()) client.setQueryData(queryKey, salinan, { updatedAt: 0 });
    });
    return () => {
      diinginkan = false;
    };
  }, [client, dipakai, userId, tier]);

  const { data, isLoading, isFetching, isRefetching, refetch } = useQuery({
    queryKey: QK_INSPEKSI.cakupan(userId, tier),
    queryFn: () => tanyaCakupan(userId, tier),
    enabled: dipakai && terhubung,
    staleTime: 5 * MINUTE_MS,
  });
  const diHp = useKunjunganHp(userId, tier);
  const semua = useMemo(() => data && [...data, ...diHp], [data, diHp]);
  return { data: semua, isLoading, isFetching, isRefetching, refetch };
}

import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useMemo } from 'react';

import { keyValueStore } from '@/platform/key-value';
import { useAuth } from '@/shared/auth/store';
import { getLostResults } from '@/shared/mutation-queue/queue/patroli';
import { TANPA_MENUNGGU, useTerhubung } from '@/shared/network/net';
import { useSalinanAwal } from '@/shared/offline/use-salinan-awal';
import { followQueues } from '@/shared/sync/queue-changes';
import { MINUTE_MS } from '@/shared/util/durasi';
import { parseJson } from '@/shared/util/json';

import { inspeksiRutinApi } from '../api';
import { kunjunganSesi } from '../aturan/cakupan';
import { daftarSesiAktif } from '../aturan/sesi';
import type { Tier } from '../rekaman';
import { bacaKunjungan, type KunjunganSegmen } from '../rekaman-server';
import { QK_INSPEKSI } from './kunci';
import { useMuatSesi } from './pulihkan';
import { useSesiInspeksi, useSlotSesi } from './sesi';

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

/** The results that the server has refused for good. Undefined until the outbox was read. */
function useHasilDitolak(userId: string, aktif: boolean): readonly string[] | undefined {
  const client = useQueryClient();
  const { data } = useQuery({
    ...TANPA_MENUNGGU,
    queryKey: QK_INSPEKSI.hasilDitolak(userId),
    queryFn: () => getLostResults(userId),
    enabled: aktif,
    staleTime: 0,
  });
  useEffect(() => {
    if (!aktif) return;
    return followQueues(() => void client.invalidateQueries({ queryKey: QK_INSPEKSI.hasilDitolak(userId) }));
  }, [client, userId, aktif]);
  return data;
}

/** The visits of the user's own patrols that are on this phone. Null until they are known. */
function useKunjunganHp(userId: string, tier: Tier, dipakai: boolean): readonly KunjunganSegmen[] | null {
  useMuatSesi(dipakai);
  const aktif = useSlotSesi(userId);
  const riwayat = useSesiInspeksi(({ riwayat: semua }) => semua);
  const ditolak = useHasilDitolak(userId, dipakai && aktif !== null);
  return useMemo(
    () => (aktif && ditolak ? kunjunganSesi([...daftarSesiAktif(aktif), ...riwayat], { tier, ditolak }) : null),
    [aktif, riwayat, tier, ditolak],
  );
}

/**
 * When each segment was last patrolled. The last known answer shows at once, also without a signal, and a patrol counts
 * before it is sent. Until the phone's own patrols are known there is no answer: what they have visited would pass for due.
 */
export function useCakupanInspeksi(tier: Tier, aktif = true) {
  const userId = useAuth((state) => state.user?.id ?? '');
  const terhubung = useTerhubung();
  const dipakai = aktif && userId !== '';
  const queryKey = QK_INSPEKSI.cakupan(userId, tier);
  useSalinanAwal(queryKey, { aktif: dipakai, baca: () => bacaSalinan(userId, tier) });

  const { data, isLoading, isFetching, isRefetching, refetch } = useQuery({
    queryKey,
    queryFn: () => tanyaCakupan(userId, tier),
    enabled: dipakai && terhubung,
    staleTime: 5 * MINUTE_MS,
  });
  const diHp = useKunjunganHp(userId, tier, dipakai);
  const semua = useMemo(() => (data && diHp ? [...data, ...diHp] : undefined), [data, diHp]);
  return { data: semua, isLoading: isLoading || (dipakai && diHp === null), isFetching, isRefetching, refetch };
}

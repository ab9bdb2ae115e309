import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';

import { keyValueStore } from '@/platform/key-value';
import { useAuth } from '@/shared/auth/store';
import { GIVEN_UP } from '@/shared/mutation-queue/row';
import { useTerhubung } from '@/shared/network/net';
import { cakupanKini, cakupanLama } from '@/shared/offline/cakupan';
import { useSalinanAwal } from '@/shared/offline/use-salinan-awal';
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
import { useAntrean } from './use-antrean';

const kunciSalinan = (userId: string, tier: Tier) => `inspeksi-rutin.cakupan.${userId}.tier${tier}`;

/** The role and unit that the copy belongs to. By the copy of another unit, no segment of the present one was ever patrolled. */
const kunciUnit = (userId: string, tier: Tier) => `${kunciSalinan(userId, tier)}.unit`;

async function bacaSalinan(userId: string, tier: Tier): Promise<KunjunganSegmen[] | null> {
  const baca = (kunci: string) => keyValueStore.get(kunci).catch(() => null);
  if (cakupanLama((await baca(kunciUnit(userId, tier))) ?? undefined, userId)) return null;
  const isi = parseJson((await baca(kunciSalinan(userId, tier))) ?? '');
  return Array.isArray(isi) ? bacaKunjungan(isi) : null;
}

async function simpanSalinan(userId: string, tier: Tier, kunjungan: KunjunganSegmen[], unit = ''): Promise<void> {
  await keyValueStore.set(kunciSalinan(userId, tier), JSON.stringify(kunjungan));
  await keyValueStore.set(kunciUnit(userId, tier), unit);
}

async function tanyaCakupan(userId: string, tier: Tier): Promise<KunjunganSegmen[]> {
  const unit = cakupanKini(userId);
  const kunjungan = await inspeksiRutinApi.cakupan(tier);
  simpanSalinan(userId, tier, kunjungan, unit).catch(() => {});
  return kunjungan;
}

/** The visits of the user's own patrols that are on this phone. Null until they are known. */
function useKunjunganHp(userId: string, tier: Tier, dipakai: boolean): readonly KunjunganSegmen[] | null {
  useMuatSesi(dipakai);
  const aktif = useSlotSesi(userId);
  const riwayat = useSesiInspeksi(({ riwayat: semua }) => semua);
  const daftar = useSesiInspeksi(({ daftarServer }) => daftarServer);
  const baris = useAntrean(dipakai && aktif !== null)?.antrean.baris;
  return useMemo(() => {
    if (!aktif || !baris) return null;
    const ditolak = baris.flatMap(({ type, status, resource_id }) =>
      type === 'inspeksi_rutin.hasil' && GIVEN_UP.includes(status) ? resource_id : [],
    );
    // A leader may have cancelled a patrol that ended here.
    const batal = new Set(daftar?.flatMap(({ id, status }) => (status === 'DIBATALKAN' ? id : [])));
    const berlaku = riwayat.filter(({ id }) => !batal.has(id));
    return kunjunganSesi([...daftarSesiAktif(aktif), ...berlaku], { tier, ditolak });
  }, [aktif, riwayat, daftar, tier, baris]);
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

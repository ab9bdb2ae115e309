import { useEffect } from 'react';
import { View } from 'react-native';

import { fokusWajib, jenisFokus } from '@/features/fokus/peran';
import { usePreferensiFokus } from '@/features/fokus/preferensi';
import { warnaPermukaanFokus } from '@/features/fokus/warna';
import { useAuth } from '@/shared/auth/store';
import { muatLayar } from '@/shared/ui/muat-nanti';
import { useWarna } from '@/shared/ui/tema';

const LayarFokus = muatLayar(() => import('@/features/fokus/bagian/LayarFokus').then((modul) => modul.LayarFokus));
const BerandaLengkap = muatLayar(() => import('../bagian/BerandaLengkap').then((modul) => modul.BerandaLengkap));

const AjakanFokus = muatLayar(() => import('@/features/fokus/bagian/AjakanFokus').then((modul) => modul.AjakanFokus));

async function batalkanPengingat(): Promise<void> {
  const { batalkanPengingatFokus } = await import('@/features/fokus/pengingat/terapkan');
  await batalkanPengingatFokus();
}

/** The first screen: the focus screen for field work, and for everybody else the map of all work. */
export function HomeScreen() {
  const userId = useAuth(({ user }) => user?.id ?? null);
  const role = useAuth(({ user }) => user?.role ?? null);
  const preferensi = usePreferensiFokus();
  const { muat } = preferensi;
  const kosong = { flex: 1, backgroundColor: warnaPermukaanFokus(useWarna()).layar };

  const adaFokus = jenisFokus(role) !== null;
  const wajib = fokusWajib(role);
  const siap = userId !== null && preferensi.userId === userId && preferensi.siap;
  const nyala = adaFokus && (wajib || preferensi.nyala);

  useEffect(() => {
    if (userId !== null) void muat(userId);
  }, [userId, muat]);
  useEffect(() => {
    if (siap && !nyala) batalkanPengingat().catch(() => {});
  }, [siap, nyala]);

  if (adaFokus && !wajib && !siap) return <View style={kosong} />;
  return (
    <>
      {nyala ? <LayarFokus /> : <BerandaLengkap />}
      {!nyala && adaFokus && !preferensi.diajak && <AjakanFokus />}
    </>
  );
}

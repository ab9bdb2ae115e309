import { lazy, Suspense, useEffect, useMemo, type ComponentType } from 'react';
import { View } from 'react-native';

import { useAuth } from '@/shared/auth/store';
import { KeadaanGagal } from '@/shared/ui/Keadaan';
import { useWarna } from '@/shared/ui/tema';

import { fokusGanda, jenisFokus, type JenisFokus } from '../peran';
import { useSaringJaringanFokus } from '../saring/toko';
import { useTampilanFokus } from '../tampilan';
import { warnaPermukaanFokus } from '../warna';
import type { GantiJenis } from './kerangka/props';

type Tampilan = ComponentType<{ gantiJenis?: GantiJenis }>;

/** A browser can't fetch the rest of the app without a network. */
function TakTermuat() {
  return <KeadaanGagal judul="Layar belum termuat" pesan="Buka lagi aplikasi ini di tempat yang ada sinyal." />;
}

/** Each loads when somebody looks at it. `adaLayarFokus` keeps a role away whose view isn't here. */
const TAMPILAN: Partial<Record<JenisFokus, Tampilan>> = {
  eksekutor: lazy(() =>
    import('../eksekutor/FokusEksekutor').then(
      (modul) => ({ default: modul.FokusEksekutor }),
      () => ({ default: TakTermuat }),
    ),
  ),
  inspeksi: lazy(() =>
    import('../inspeksi/FokusInspeksi').then(
      (modul) => ({ default: modul.FokusInspeksi }),
      () => ({ default: TakTermuat }),
    ),
  ),
};

/** The first screen of whoever works with the focus mode. */
export function LayarFokus() {
  const role = useAuth(({ user }) => user?.role ?? null);
  const userId = useAuth(({ user }) => user?.id ?? '');
  const ganda = fokusGanda(role);
  useEffect(() => {
    if (userId) void useSaringJaringanFokus.getState().muat(userId);
  }, [userId]);
  const { nilai, onUbah } = useTampilanFokus(userId, ganda);
  const gantiJenis = useMemo(() => (ganda ? { nilai, onUbah } : undefined), [ganda, nilai, onUbah]);
  const jenis = ganda ? nilai : (jenisFokus(role) ?? 'eksekutor');
  const Isi = TAMPILAN[jenis];
  const kosong = <View style={{ flex: 1, backgroundColor: warnaPermukaanFokus(useWarna()).layar }} />;
  return <Suspense fallback={kosong}>{Isi ? <Isi key={jenis} gantiJenis={gantiJenis} /> : kosong}</Suspense>;
}

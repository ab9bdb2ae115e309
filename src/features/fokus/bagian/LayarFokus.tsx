import { useEffect, useMemo } from 'react';
import { View } from 'react-native';

import { keyValueStore } from '@/platform/key-value';
import type { Role } from '@/shared/auth/roles';
import { useAuth } from '@/shared/auth/store';
import { useSetelan } from '@/shared/secure/use-setelan';
import { muatLayar } from '@/shared/ui/muat-nanti';
import { useWarna } from '@/shared/ui/tema';

import { fokusGanda, jenisFokus, type JenisFokus } from '../peran';
import { useSaringJaringanFokus } from '../saring/toko';
import { warnaPermukaanFokus } from '../warna';
import type { GantiJenis } from './kerangka/props';

interface TampilanProps {
  gantiJenis?: GantiJenis;
}

/** Each loads when somebody looks at it. */
const TAMPILAN = {
  eksekutor: muatLayar<TampilanProps>(() =>
    import('../eksekutor/FokusEksekutor').then((modul) => modul.FokusEksekutor),
  ),
  inspeksi: muatLayar<TampilanProps>(() => import('../inspeksi/FokusInspeksi').then((modul) => modul.FokusInspeksi)),
};

/** Fetches the script of the view that a role begins with. */
export const siapkanTampilan = (role: Role): void => TAMPILAN[jenisFokus(role) ?? 'eksekutor'].siapkan();

/** The first screen of whoever works with the focus mode. */
export function LayarFokus() {
  const role = useAuth(({ user }) => user?.role ?? null);
  const userId = useAuth(({ user }) => user?.id ?? '');
  useEffect(() => {
    if (userId) void useSaringJaringanFokus.getState().muat(userId);
  }, [userId]);
  const Isi = TAMPILAN[jenisFokus(role) ?? 'eksekutor'];
  return (
    <View style={{ flex: 1, backgroundColor: warnaPermukaanFokus(useWarna()).layar }}>
      {fokusGanda(role) ? <TampilanPilihan userId={userId} /> : <Isi />}
    </View>
  );
}

const kunciTampilan = (userId: string) => `dorirur.fokus.tampilan.${userId}`;
const uraiTampilan = (teks: string | null): JenisFokus => (teks === 'inspeksi' ? teks : 'eksekutor');

/** The view that a team lead has chosen. The choice is kept for each user, also over a sign-out. */
function TampilanPilihan({ userId }: { userId: string }) {
  const { nilai, simpan } = useSetelan(kunciTampilan(userId), uraiTampilan, { di: keyValueStore });
  const gantiJenis = useMemo(() => nilai && { nilai, onUbah: simpan }, [nilai, simpan]);
  if (!gantiJenis) return null;
  const Isi = TAMPILAN[gantiJenis.nilai];
  return <Isi gantiJenis={gantiJenis} />;
}

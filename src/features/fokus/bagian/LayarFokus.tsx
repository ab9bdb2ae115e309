import { useEffect } from 'react';
import { View } from 'react-native';

import type { Role } from '@/shared/auth/roles';
import { useAuth } from '@/shared/auth/store';
import { muatLayar } from '@/shared/ui/muat-nanti';
import { useWarna } from '@/shared/ui/tema';

import { fokusGanda, jenisFokus } from '../peran';
import { useSaringJaringanFokus } from '../saring/toko';
import { useTampilanFokus } from '../tampilan';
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

/** What a team lead has chosen to see. */
function TampilanPilihan({ userId }: { userId: string }) {
  const gantiJenis = useTampilanFokus(userId);
  if (!gantiJenis) return null;
  const Isi = TAMPILAN[gantiJenis.nilai];
  return <Isi gantiJenis={gantiJenis} />;
}

import { router } from 'expo-router';
import CalendarDays from 'lucide-react-native/icons/calendar-days';
import Images from 'lucide-react-native/icons/images';
import Trophy from 'lucide-react-native/icons/trophy';

import { bolehBacaRencana } from '@/features/rencana/aturan';
import { canAccessModule } from '@/shared/auth/roles';

import type { ItemKapsul } from './KapsulPeta';

const RENCANA: ItemKapsul = {
  key: 'rencana',
  Icon: CalendarDays,
  label: 'Rencana pekerjaan',
  onPress: () => router.push('/rencana'),
};
const PERINGKAT: ItemKapsul = {
  key: 'peringkat',
  Icon: Trophy,
  label: 'Penilaian kinerja',
  onPress: () => router.push('/peringkat'),
};
const GALERI: ItemKapsul = {
  key: 'galeri',
  Icon: Images,
  label: 'Galeri foto pekerjaan',
  onPress: () => router.push('/galeri'),
};

/** The shortcuts beside the map of both homes, as far as the role may use them. */
export function pintasanPeta(role: string | null | undefined): ItemKapsul[] {
  return [
    ...(bolehBacaRencana(role ?? undefined) ? [RENCANA] : []),
    ...(canAccessModule(role, 'peringkat') ? [PERINGKAT] : []),
    GALERI,
  ];
}

import { useLocalSearchParams } from 'expo-router';

import { TemuanDaftar } from '@/features/temuan/layar/TemuanDaftar';
import { paramText } from '@/shared/form/opening';

export default function TemuanDaftarRoute() {
  const gardu = paramText(useLocalSearchParams().objek) === 'GARDU';
  return <TemuanDaftar key={String(gardu)} gardu={gardu} />;
}

import { useLocalSearchParams } from 'expo-router';

import { PeringkatPetugasScreen, type PeringkatPetugasProps } from '@/features/peringkat/layar/PeringkatPetugasScreen';

export default function PeringkatPetugas() {
  return <PeringkatPetugasScreen {...useLocalSearchParams<PeringkatPetugasProps & Record<string, string>>()} />;
}

import { useLocalSearchParams } from 'expo-router';

import { SesiAktifScreen } from '@/features/inspeksi-rutin/layar/SesiAktifScreen';

export default function SesiAktifRoute() {
  const { tier } = useLocalSearchParams();
  return <SesiAktifScreen tier={tier === '1' || tier === '2' ? tier : undefined} />;
}

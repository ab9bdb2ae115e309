import { useLocalSearchParams } from 'expo-router';

import { UbahTiangScreen } from '@/features/aset-tiang/layar/UbahTiangScreen';

export default function UbahTiang() {
  const params = useLocalSearchParams();
  const id = typeof params.id === 'string' ? params.id : '';
  return <UbahTiangScreen key={id || 'baru'} id={id} />;
}

import { useLocalSearchParams } from 'expo-router';

import { DetailTiangScreen } from '@/features/aset-tiang/layar/DetailTiangScreen';

export default function DetailTiang() {
  const { id } = useLocalSearchParams();
  return <DetailTiangScreen id={typeof id === 'string' ? id : ''} />;
}

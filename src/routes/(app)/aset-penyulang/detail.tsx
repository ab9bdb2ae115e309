import { useLocalSearchParams } from 'expo-router';

import { DetailPenyulangScreen } from '@/features/aset-penyulang/layar/DetailPenyulangScreen';

export default function DetailPenyulang() {
  const { id } = useLocalSearchParams();
  return <DetailPenyulangScreen id={typeof id === 'string' ? id : ''} />;
}

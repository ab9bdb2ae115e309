import { useLocalSearchParams } from 'expo-router';

import { DetailSegmenJtmScreen } from '@/features/aset-jtm/layar/DetailSegmenJtmScreen';

export default function DetailSegmenJtmRoute() {
  const { id } = useLocalSearchParams();
  return <DetailSegmenJtmScreen id={typeof id === 'string' ? id : ''} />;
}

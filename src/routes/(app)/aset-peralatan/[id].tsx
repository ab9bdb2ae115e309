import { useLocalSearchParams } from 'expo-router';

import { DetailPeralatanScreen } from '@/features/peralatan/layar/DetailPeralatanScreen';

export default function DetailPeralatan() {
  const { id } = useLocalSearchParams();
  return <DetailPeralatanScreen id={typeof id === 'string' ? id : ''} />;
}

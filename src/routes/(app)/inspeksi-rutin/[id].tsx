import { useLocalSearchParams } from 'expo-router';

import { DetailSesiScreen } from '@/features/inspeksi-rutin/layar/DetailSesiScreen';

export default function DetailSesiRoute() {
  const { id } = useLocalSearchParams();
  // An address that names two sessions names none.
  return <DetailSesiScreen id={typeof id === 'string' ? id : ''} />;
}

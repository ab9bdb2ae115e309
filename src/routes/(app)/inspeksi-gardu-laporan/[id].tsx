import { useLocalSearchParams } from 'expo-router';

import { DetailInspeksiGarduScreen } from '@/features/inspeksi-gardu/layar/DetailInspeksiGarduScreen';
import { paramText } from '@/shared/form/opening';

export default function InspeksiGarduDetailRoute() {
  const id = paramText(useLocalSearchParams().id);
  return <DetailInspeksiGarduScreen key={id} id={id} />;
}

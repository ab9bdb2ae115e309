import { useLocalSearchParams } from 'expo-router';

import { DetailGangguanScreen } from '@/features/gangguan/layar/DetailGangguanScreen';
import { paramText } from '@/shared/form/opening';

export default function DetailGangguanRoute() {
  const id = paramText(useLocalSearchParams().id);
  return <DetailGangguanScreen key={id} id={id} />;
}

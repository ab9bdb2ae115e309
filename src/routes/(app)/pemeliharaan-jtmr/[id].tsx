import { useLocalSearchParams } from 'expo-router';

import { PemeliharaanJtmrDetail } from '@/features/pemeliharaan-jtmr/layar/PemeliharaanJtmrDetail';
import { paramText } from '@/shared/form/opening';

export default function PemeliharaanJtmrDetailRoute() {
  return <PemeliharaanJtmrDetail id={paramText(useLocalSearchParams().id)} />;
}

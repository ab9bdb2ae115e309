import { useLocalSearchParams } from 'expo-router';

import { PemeliharaanJtmrCreate } from '@/features/pemeliharaan-jtmr/layar/PemeliharaanJtmrCreate';
import { paramText, readOpening } from '@/shared/form/opening';

export default function PemeliharaanJtmrCreateRoute() {
  const params = useLocalSearchParams();
  return <PemeliharaanJtmrCreate opening={readOpening(params)} temuanId={paramText(params.fromTemuan)} />;
}

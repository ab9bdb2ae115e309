import { useLocalSearchParams } from 'expo-router';

import { PemeliharaanGarduDetail } from '@/features/pemeliharaan-gardu/layar/PemeliharaanGarduDetail';
import { paramText } from '@/shared/form/opening';

export default function PemeliharaanGarduDetailRoute() {
  return <PemeliharaanGarduDetail id={paramText(useLocalSearchParams().id)} />;
}

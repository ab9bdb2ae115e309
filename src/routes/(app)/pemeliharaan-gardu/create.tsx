import { useLocalSearchParams } from 'expo-router';

import { bacaMulaiGardu } from '@/features/gardu/form/isian';
import { PemeliharaanGarduCreate } from '@/features/pemeliharaan-gardu/layar/PemeliharaanGarduCreate';
import { readOpening } from '@/shared/form/opening';

export default function PemeliharaanGarduCreateRoute() {
  const params = useLocalSearchParams();
  return <PemeliharaanGarduCreate opening={readOpening(params)} mulai={bacaMulaiGardu(params)} />;
}

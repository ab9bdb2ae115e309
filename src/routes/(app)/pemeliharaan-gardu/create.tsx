import { useLocalSearchParams } from 'expo-router';

import { bacaMulaiGardu } from '@/features/gardu/form/isian';
import { PemeliharaanGarduCreate } from '@/features/pemeliharaan-gardu/layar/PemeliharaanGarduCreate';
import { useWorkOpening } from '@/shared/form/use-work';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';

export default function PemeliharaanGarduCreateRoute() {
  const params = useLocalSearchParams();
  const opening = useWorkOpening('pemeliharaan-gardu', params);
  if (!opening) return <KeadaanMemuat />;
  return <PemeliharaanGarduCreate opening={opening} mulai={bacaMulaiGardu(params)} />;
}

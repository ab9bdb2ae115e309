import { useLocalSearchParams } from 'expo-router';

import { PemeliharaanJtmrCreate } from '@/features/pemeliharaan-jtmr/layar/PemeliharaanJtmrCreate';
import { paramText } from '@/shared/form/opening';
import { useWorkOpening } from '@/shared/form/use-work';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';

export default function PemeliharaanJtmrCreateRoute() {
  const params = useLocalSearchParams();
  const opening = useWorkOpening('pemeliharaan-jtmr', params);
  if (!opening) return <KeadaanMemuat />;
  return <PemeliharaanJtmrCreate opening={opening} temuanId={paramText(params.fromTemuan)} />;
}

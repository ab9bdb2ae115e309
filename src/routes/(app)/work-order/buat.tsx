import { useLocalSearchParams } from 'expo-router';

import { BuatWorkOrderGarduScreen } from '@/features/work-order/layar/BuatWorkOrderGarduScreen';
import { paramText } from '@/shared/form/opening';

export default function BuatWorkOrderRoute() {
  const { awal } = useLocalSearchParams();
  return <BuatWorkOrderGarduScreen awal={paramText(awal)} />;
}

import { useLocalSearchParams } from 'expo-router';

import { DetailWorkOrderScreen } from '@/features/work-order/layar/DetailWorkOrderScreen';
import { paramText } from '@/shared/form/opening';

export default function DetailWorkOrderRoute() {
  const { id } = useLocalSearchParams();
  return <DetailWorkOrderScreen id={paramText(id)} />;
}

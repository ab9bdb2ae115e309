import { useLocalSearchParams } from 'expo-router';

import { AsetGarduRequestDetail } from '@/features/aset-gardu-request/layar/PengajuanDetailScreen';
import { paramText } from '@/shared/form/opening';

export default function UpdateDetailRoute() {
  return <AsetGarduRequestDetail mode="update" id={paramText(useLocalSearchParams().id)} />;
}

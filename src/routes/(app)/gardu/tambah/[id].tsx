import { useLocalSearchParams } from 'expo-router';

import { AsetGarduRequestDetail } from '@/features/aset-gardu-request/layar/PengajuanDetailScreen';
import { paramText } from '@/shared/form/opening';

export default function TambahDetailRoute() {
  return <AsetGarduRequestDetail mode="create" id={paramText(useLocalSearchParams().id)} />;
}

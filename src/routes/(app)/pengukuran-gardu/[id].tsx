import { useLocalSearchParams } from 'expo-router';

import { PengukuranGarduDetail } from '@/features/pengukuran-gardu/layar/PengukuranGarduDetail';
import { paramText } from '@/shared/form/opening';

export default function PengukuranGarduDetailRoute() {
  return <PengukuranGarduDetail id={paramText(useLocalSearchParams().id)} />;
}

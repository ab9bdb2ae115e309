import { useLocalSearchParams } from 'expo-router';

import { bacaParamHasil } from '@/features/inspeksi-rutin/form/sasaran';
import { TambahHasilScreen } from '@/features/inspeksi-rutin/layar/TambahHasilScreen';

export default function TambahHasilRoute() {
  return <TambahHasilScreen param={bacaParamHasil(useLocalSearchParams())} />;
}

import { useLocalSearchParams } from 'expo-router';

import { bacaMulaiUkur } from '@/features/pengukuran-gardu/form/isian';
import { PengukuranGarduCreate } from '@/features/pengukuran-gardu/layar/PengukuranGarduCreate';
import { readOpening } from '@/shared/form/opening';

export default function PengukuranGarduCreateRoute() {
  const params = useLocalSearchParams();
  const opening = readOpening(params);
  return <PengukuranGarduCreate opening={opening} mulai={bacaMulaiUkur(opening.kind === 'new' ? params : {})} />;
}

import { useLocalSearchParams } from 'expo-router';

import { bacaMulaiUkur } from '@/features/pengukuran-gardu/form/isian';
import { PengukuranGarduCreate } from '@/features/pengukuran-gardu/layar/PengukuranGarduCreate';
import { useWorkOpening } from '@/shared/form/use-work';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';

export default function PengukuranGarduCreateRoute() {
  const params = useLocalSearchParams();
  const opening = useWorkOpening('pengukuran-gardu', params);
  if (!opening) return <KeadaanMemuat />;
  return <PengukuranGarduCreate opening={opening} mulai={bacaMulaiUkur(opening.kind === 'new' ? params : {})} />;
}

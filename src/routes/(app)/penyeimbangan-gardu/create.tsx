import { useLocalSearchParams } from 'expo-router';

import { bacaMulaiGardu } from '@/features/gardu/form/isian';
import { PenyeimbanganGarduCreate } from '@/features/penyeimbangan-gardu/layar/PenyeimbanganGarduCreate';
import { modeUkurDariParam } from '@/features/work-order/tautan';
import { paramText } from '@/shared/form/opening';
import { useWorkOpening } from '@/shared/form/use-work';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';

export default function PenyeimbanganGarduCreateRoute() {
  const params = useLocalSearchParams();
  const opening = useWorkOpening('penyeimbangan-gardu', params);
  if (!opening) return <KeadaanMemuat />;
  return (
    <PenyeimbanganGarduCreate
      opening={opening}
      mulai={bacaMulaiGardu(params)}
      modeUkur={modeUkurDariParam(paramText(params.modeUkur))}
    />
  );
}

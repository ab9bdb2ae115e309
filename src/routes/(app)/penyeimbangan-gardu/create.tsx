import { useLocalSearchParams } from 'expo-router';

import { bacaMulaiGardu } from '@/features/gardu/form/isian';
import { PenyeimbanganGarduCreate } from '@/features/penyeimbangan-gardu/layar/PenyeimbanganGarduCreate';
import { modeUkurDariParam } from '@/features/work-order/tautan';
import { paramText, readOpening } from '@/shared/form/opening';

export default function PenyeimbanganGarduCreateRoute() {
  const params = useLocalSearchParams();
  return (
    <PenyeimbanganGarduCreate
      opening={readOpening(params)}
      mulai={bacaMulaiGardu(params)}
      modeUkur={modeUkurDariParam(paramText(params.modeUkur))}
    />
  );
}

import { useLocalSearchParams } from 'expo-router';

import { PenyeimbanganGarduDetail } from '@/features/penyeimbangan-gardu/layar/PenyeimbanganGarduDetail';
import { paramText } from '@/shared/form/opening';

export default function PenyeimbanganGarduDetailRoute() {
  return <PenyeimbanganGarduDetail id={paramText(useLocalSearchParams().id)} />;
}

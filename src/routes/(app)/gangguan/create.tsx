import { useLocalSearchParams } from 'expo-router';

import { FormGangguanScreen } from '@/features/gangguan/layar/FormGangguanScreen';
import { readOpening } from '@/shared/form/opening';

export default function FormGangguanRoute() {
  return <FormGangguanScreen opening={readOpening(useLocalSearchParams())} />;
}

import { useLocalSearchParams } from 'expo-router';

import { CreatePenebanganEkstraScreen } from '@/features/penebangan-ekstra/layar/CreatePenebanganEkstraScreen';
import { readOpening } from '@/shared/form/opening';

export default function PenebanganEkstraCreate() {
  const { draftId } = useLocalSearchParams();
  return <CreatePenebanganEkstraScreen opening={readOpening({ draftId })} />;
}

import { useLocalSearchParams } from 'expo-router';

import { PenebanganEkstraDetailScreen } from '@/features/penebangan-ekstra/layar/PenebanganEkstraDetailScreen';
import { paramText } from '@/shared/form/opening';

export default function PenebanganEkstraDetail() {
  return <PenebanganEkstraDetailScreen id={paramText(useLocalSearchParams().id)} />;
}

import { useLocalSearchParams } from 'expo-router';

import { GarduDetailScreen } from '@/features/gardu/layar/GarduDetailScreen';
import { paramText } from '@/shared/form/opening';

export default function GarduDetailRoute() {
  const { id } = useLocalSearchParams();
  return <GarduDetailScreen id={paramText(id)} />;
}

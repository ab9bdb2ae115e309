import { useLocalSearchParams } from 'expo-router';

import { EksekusiDetailScreen } from '@/features/eksekusi/layar/EksekusiDetailScreen';
import { VARIAN_ROW } from '@/features/eksekusi/varian';
import { paramText } from '@/shared/form/opening';

export default function EksekusiRowDetail() {
  const { id, buka } = useLocalSearchParams();
  return <EksekusiDetailScreen varian={VARIAN_ROW} id={paramText(id)} buka={paramText(buka)} />;
}

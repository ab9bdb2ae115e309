import { useLocalSearchParams } from 'expo-router';

import { EksekusiRowDetailScreen } from '@/features/eksekusi/layar/EksekusiRowDetailScreen';
import { VARIAN_ROW } from '@/features/eksekusi/varian';
import { paramText } from '@/shared/form/opening';

export default function EksekusiRowDetail() {
  const { id, buka } = useLocalSearchParams();
  return <EksekusiRowDetailScreen varian={VARIAN_ROW} id={paramText(id)} buka={paramText(buka)} />;
}

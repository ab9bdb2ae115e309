import { useLocalSearchParams } from 'expo-router';

import { EksekusiRowDetailScreen } from '@/features/eksekusi/layar/EksekusiRowDetailScreen';
import { VARIAN_P0 } from '@/features/eksekusi/varian';
import { paramText } from '@/shared/form/opening';

export default function EksekusiP0Detail() {
  const { id, buka } = useLocalSearchParams();
  return <EksekusiRowDetailScreen varian={VARIAN_P0} id={paramText(id)} buka={paramText(buka)} />;
}

import { useLocalSearchParams } from 'expo-router';

import { CreateEksekusiRowScreen } from '@/features/eksekusi/layar/CreateEksekusiRowScreen';
import { VARIAN_P0 } from '@/features/eksekusi/varian';
import { paramText, readOpening } from '@/shared/form/opening';

export default function EksekusiP0Create() {
  const { draftId, fromTemuan } = useLocalSearchParams();
  return (
    <CreateEksekusiRowScreen varian={VARIAN_P0} opening={readOpening({ draftId })} temuanId={paramText(fromTemuan)} />
  );
}

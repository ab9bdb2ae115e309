import { useLocalSearchParams } from 'expo-router';

import { CreateEksekusiScreen } from '@/features/eksekusi/layar/CreateEksekusiScreen';
import { VARIAN_P0 } from '@/features/eksekusi/varian';
import { paramText, readOpening } from '@/shared/form/opening';

export default function EksekusiP0Create() {
  const { draftId, fromTemuan } = useLocalSearchParams();
  return (
    <CreateEksekusiScreen varian={VARIAN_P0} opening={readOpening({ draftId })} temuanId={paramText(fromTemuan)} />
  );
}

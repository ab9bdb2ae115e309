import { useLocalSearchParams } from 'expo-router';

import { CreateEksekusiScreen } from '@/features/eksekusi/layar/CreateEksekusiScreen';
import { VARIAN_ROW } from '@/features/eksekusi/varian';
import { paramText, readOpening } from '@/shared/form/opening';

export default function EksekusiRowCreate() {
  const { draftId, fromTemuan } = useLocalSearchParams();
  return (
    <CreateEksekusiScreen varian={VARIAN_ROW} opening={readOpening({ draftId })} temuanId={paramText(fromTemuan)} />
  );
}

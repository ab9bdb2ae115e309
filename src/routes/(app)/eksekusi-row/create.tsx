import { useLocalSearchParams } from 'expo-router';

import { CreateEksekusiRowScreen } from '@/features/eksekusi/layar/CreateEksekusiRowScreen';
import { VARIAN_ROW } from '@/features/eksekusi/varian';
import { paramText, readOpening } from '@/shared/form/opening';

export default function EksekusiRowCreate() {
  const { draftId, fromTemuan } = useLocalSearchParams();
  return (
    <CreateEksekusiRowScreen varian={VARIAN_ROW} opening={readOpening({ draftId })} temuanId={paramText(fromTemuan)} />
  );
}

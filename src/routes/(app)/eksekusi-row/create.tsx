import { useLocalSearchParams } from 'expo-router';

import { CreateEksekusiRowScreen } from '@/features/eksekusi/layar/CreateEksekusiRowScreen';
import { VARIAN_ROW } from '@/features/eksekusi/varian';
import { paramText } from '@/shared/form/opening';
import { useWorkOpening } from '@/shared/form/use-work';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';

export default function EksekusiRowCreate() {
  const { draftId, fromTemuan } = useLocalSearchParams();
  const opening = useWorkOpening('eksekusi-row', { draftId, fromTemuan });
  if (!opening) return <KeadaanMemuat />;
  return <CreateEksekusiRowScreen varian={VARIAN_ROW} opening={opening} temuanId={paramText(fromTemuan)} />;
}

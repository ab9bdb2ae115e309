import { useLocalSearchParams } from 'expo-router';

import { CreateEksekusiRowScreen } from '@/features/eksekusi/layar/CreateEksekusiRowScreen';
import { VARIAN_P0 } from '@/features/eksekusi/varian';
import { paramText } from '@/shared/form/opening';
import { useWorkOpening } from '@/shared/form/use-work';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';

export default function EksekusiP0Create() {
  const { draftId, fromTemuan } = useLocalSearchParams();
  const opening = useWorkOpening('eksekusi-p0', { draftId, fromTemuan });
  if (!opening) return <KeadaanMemuat />;
  return <CreateEksekusiRowScreen varian={VARIAN_P0} opening={opening} temuanId={paramText(fromTemuan)} />;
}

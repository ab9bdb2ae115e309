import { EksekusiRowScreen } from '@/features/eksekusi/layar/EksekusiRowScreen';
import { VARIAN_ROW } from '@/features/eksekusi/varian';

export default function EksekusiRowDaftarRoute() {
  return <EksekusiRowScreen varian={VARIAN_ROW} />;
}

import { EksekusiDaftarScreen } from '@/features/eksekusi/layar/EksekusiDaftarScreen';
import { VARIAN_ROW } from '@/features/eksekusi/varian';

export default function EksekusiRowDaftarRoute() {
  return <EksekusiDaftarScreen varian={VARIAN_ROW} />;
}

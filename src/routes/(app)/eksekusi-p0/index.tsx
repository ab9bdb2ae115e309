import { EksekusiRowScreen } from '@/features/eksekusi/layar/EksekusiRowScreen';
import { VARIAN_P0 } from '@/features/eksekusi/varian';

export default function EksekusiP0DaftarRoute() {
  return <EksekusiRowScreen varian={VARIAN_P0} />;
}

import { EksekusiDaftarScreen } from '@/features/eksekusi/layar/EksekusiDaftarScreen';
import { VARIAN_P0 } from '@/features/eksekusi/varian';

export default function EksekusiP0DaftarRoute() {
  return <EksekusiDaftarScreen varian={VARIAN_P0} />;
}

import { PenyeimbanganGarduScreen } from '@/features/penyeimbangan-gardu/layar/PenyeimbanganGarduScreen';

export default function PenyeimbanganGarduDaftarRoute() {
  return <PenyeimbanganGarduScreen />;
}

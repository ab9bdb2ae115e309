import { PemeliharaanGarduScreen } from '@/features/pemeliharaan-gardu/layar/PemeliharaanGarduScreen';

export default function PemeliharaanGarduDaftarRoute() {
  return <PemeliharaanGarduScreen />;
}

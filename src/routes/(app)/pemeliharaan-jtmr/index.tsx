import { PemeliharaanJtmrScreen } from '@/features/pemeliharaan-jtmr/layar/PemeliharaanJtmrScreen';

export default function PemeliharaanJtmrDaftarRoute() {
  return <PemeliharaanJtmrScreen />;
}

import { BuatGarduScreen } from '@/features/aset-gardu-request/layar/FormPengajuanScreen';

export default function BuatGarduRoute() {
  return <BuatGarduScreen />;
}

import { PengukuranGarduScreen } from '@/features/pengukuran-gardu/layar/PengukuranGarduScreen';

export default function PengukuranGarduRoute() {
  return <PengukuranGarduScreen />;
}

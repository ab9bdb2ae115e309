import { AsetJtmScreen } from '@/features/aset-jtm/layar/AsetJtmScreen';

export default function AsetJtmRoute() {
  return <AsetJtmScreen />;
}

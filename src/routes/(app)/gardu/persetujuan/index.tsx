import { PersetujuanGarduScreen } from '@/features/aset-gardu-request/layar/PersetujuanGarduScreen';

export default function PersetujuanIndexRoute() {
  return <PersetujuanGarduScreen />;
}

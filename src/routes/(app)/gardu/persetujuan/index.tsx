import { PersetujuanIndexScreen } from '@/features/aset-gardu-request/layar/PersetujuanGarduScreen';

export default function PersetujuanIndexRoute() {
  return <PersetujuanIndexScreen />;
}

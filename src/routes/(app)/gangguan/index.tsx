import { GangguanScreen } from '@/features/gangguan/layar/GangguanScreen';

export default function GangguanRoute() {
  return <GangguanScreen />;
}

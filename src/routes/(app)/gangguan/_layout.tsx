import { StackGangguan } from '@/features/gangguan/bagian/StackGangguan';

export default function GangguanLayout() {
  return <StackGangguan />;
}

import { StackLaporan } from '@/components/laporan/StackLaporan';

export default function EksekusiRowLayout() {
  return <StackLaporan judulBaru="Laporan ROW Baru" />;
}

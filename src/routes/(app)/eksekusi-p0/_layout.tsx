import { StackLaporan } from '@/components/laporan/StackLaporan';

export default function EksekusiP0Layout() {
  return <StackLaporan judulBaru="Laporan P0 Baru" />;
}

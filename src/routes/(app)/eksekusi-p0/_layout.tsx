import { StackLaporan } from '@/components/laporan/StackLaporan';

export default function EksekusiP0Layout() {
  return <StackLaporan modul="eksekusi_p0" judulBaru="Laporan P0 Baru" />;
}

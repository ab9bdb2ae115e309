import { StackLaporan } from '@/components/laporan/StackLaporan';

export default function EksekusiRowLayout() {
  return <StackLaporan modul="eksekusi_row" judulBaru="Laporan ROW Baru" />;
}

import { StackLaporan } from '@/components/laporan/StackLaporan';

export default function PengukuranGarduLayout() {
  return <StackLaporan modul="pengukuran_gardu" judulBaru="Laporan Pengukuran Gardu Baru" />;
}

import { StackLaporan } from '@/components/laporan/StackLaporan';

export default function PemeliharaanGarduLayout() {
  return <StackLaporan modul="pemeliharaan_gardu" judulBaru="Laporan Gardu Baru" />;
}

import { StackLaporan } from '@/components/laporan/StackLaporan';

export default function PemeliharaanJtmrLayout() {
  return <StackLaporan modul="pemeliharaan_jtmr" judulBaru="Laporan JTMR Baru" />;
}

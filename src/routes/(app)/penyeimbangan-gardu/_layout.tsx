import { StackLaporan } from '@/components/laporan/StackLaporan';

export default function PenyeimbanganGarduLayout() {
  return <StackLaporan modul="penyeimbangan_gardu" judulBaru="Laporan Penyeimbangan Gardu Baru" />;
}

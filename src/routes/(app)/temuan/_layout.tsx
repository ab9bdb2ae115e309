import { StackLaporan } from '@/components/laporan/StackLaporan';

export default function TemuanLayout() {
  return <StackLaporan modul="temuan" judulBaru="Temuan Baru" judulDetail="Detail Temuan" />;
}

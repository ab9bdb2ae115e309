import { StackLaporan } from '@/components/laporan/StackLaporan';

export default function PenebanganEkstraLayout() {
  return (
    <StackLaporan
      modul="penebangan_ekstra"
      judulBaru="Laporan Penebangan Ekstra"
      judulDetail="Detail Penebangan Ekstra"
    />
  );
}

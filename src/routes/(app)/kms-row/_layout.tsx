import { StackLaporan } from '@/components/laporan/StackLaporan';

export default function KmsRowLayout() {
  return <StackLaporan modul="kms_row" judulBaru="Laporan KMS Baru" judulDetail="Detail Laporan KMS" />;
}

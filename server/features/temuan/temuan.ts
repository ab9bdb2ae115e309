import { type Langkah } from '../laporan/laporan';

export type StatusTemuan =
  'OPEN' | 'DELEGASI' | 'ON_PROGRESS' | 'PENDING' | 'REVISION' | 'REJECT' | 'CLOSED' | 'CANCELLED';

/** Something wrong on the network that an inspector has recorded. */
export interface Temuan {
  id: string;
  idLaporan: string;
  status: StatusTemuan;
  klasifikasi: string;
  objek: 'JARINGAN' | 'GARDU';
  up3: string | null;
  ulp: string | null;
  tanggalTemuan: string;
  items: { masterTemuanId: string; kategori: string; jenis: string; prioritas: string; jumlah: number }[];
  createdAt: string;
  updatedAt: string;
  workflowHistory: Langkah<StatusTemuan>[];
  [isi: string]: unknown;
}

export const GRUP_FOTO_TEMUAN = ['kondisi', 'eviden'];

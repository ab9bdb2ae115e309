import { type Langkah } from '../laporan/laporan';
import { type Pengukuran, type TingkatUkur } from './pengukuran';

export type StatusTemuan =
  | 'OPEN'
  | 'DELEGASI'
  | 'ON_PROGRESS'
  | 'PENDING'
  | 'REVISION'
  | 'REJECT'
  | 'CLOSED'
  | 'CANCELLED';

export interface ItemTemuan {
  masterTemuanId: string | null;
  kategori: string;
  jenis: string | null;
  prioritas: string | null;
  jumlah: number | null;
}

/** The patrol or inspection that a finding comes from. */
export interface InspeksiAsal {
  id: string;
  idLaporan: string | null;
  tier: number;
  tanggalInspeksi: string;
  petugas: string | null;
}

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
  items: ItemTemuan[];
  /** The measurements and what follows from them, only in tier 2. */
  tier?: 2;
  pengukuran?: Pengukuran[];
  tingkatUkur?: TingkatUkur;
  alatUkur?: Pengukuran['alat'][];
  inspeksiAsal: InspeksiAsal | null;
  /** The patrol result that it comes from. */
  inspeksiHasilId: string | null;
  createdAt: string;
  updatedAt: string;
  workflowHistory: Langkah<StatusTemuan>[];
  [isi: string]: unknown;
}

/** There is still something to do about it. */
export const adalahTerbuka = ({ status }: Temuan): boolean => status !== 'CLOSED' && status !== 'CANCELLED';

export const GRUP_FOTO_TEMUAN = ['kondisi', 'eviden'];

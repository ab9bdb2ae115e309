import { cocokAnak, nilaiAnak } from '@/shared/dashboard/saring';
import { isLocalUri } from '@/shared/foto-queue/validasi';
import { buildFotoTemuanUrl, versiFoto } from '@/shared/foto/alamat';
import { DRAFT_FLAG, DRAFT_THUMB, type PENDING_FLAG, type REFUSED_FLAG } from '@/shared/offline/merge-pending';
import { jamLokal } from '@/shared/util/hari';
import { ingatPerObjek } from '@/shared/util/ingat';
import { BULAN_PENDEK, toInstant } from '@/shared/util/wita';

import type { TemuanRecord } from './rekaman';
import { besar } from './status';

/** A row of the list. A draft lacks fields, and has its quantities as texts. */
export interface BarisTemuan extends TemuanRecord {
  [PENDING_FLAG]?: boolean;
  [REFUSED_FLAG]?: boolean;
  [DRAFT_FLAG]?: string;
  [DRAFT_THUMB]?: string | null;
}

const TIDAK_AKTIF = ['CLOSED', 'REJECT', 'CANCELLED'];

/** A draft that was stored without this field is one of a substation when it names one. */
export function temuanGardu(row: BarisTemuan): boolean {
  if (row.objek || !row[DRAFT_FLAG]) return row.objek === 'GARDU';
  return !!row.gardu;
}

export const temuanAktif = ({ status }: BarisTemuan) => !TIDAK_AKTIF.includes(besar(status));
export const temuanSelesai = ({ status }: BarisTemuan) => besar(status) === 'CLOSED';
export const klasifikasiTemuan = ({ klasifikasi }: BarisTemuan) => besar(klasifikasi);

/** The day that a finding is listed and charted under. */
export function tanggalTemuan({ tanggalTemuan: tanggal, createdAt }: BarisTemuan): string | null {
  const teks = [tanggal, createdAt].find((satu) => typeof satu === 'string' && satu.length >= 10);
  return teks?.slice(0, 10) ?? null;
}

/** One kind of defect in one finding, as the dashboard counts them. */
export interface ButirTemuan {
  bagian: 'Vegetasi' | 'Non Vegetasi';
  label: string;
  jumlah: number;
}

export const butirTemuan = ingatPerObjek((row: BarisTemuan): readonly ButirTemuan[] => {
  const bagian = klasifikasiTemuan(row) === 'VEGETASI' ? 'Vegetasi' : 'Non Vegetasi';
  return (row.items ?? []).map(({ jenis, kategori, jumlah }) => {
    const label = (jenis || kategori || '').trim() || '(Tanpa label)';
    return { bagian, label, jumlah: typeof jumlah === 'number' && jumlah > 0 ? jumlah : 1 };
  });
});

/** What selects a kind of defect: on the network also its class, since both have a tab of their own. */
export const nilaiButir = (gardu: boolean, bagian: string, label: string) => (gardu ? label : nilaiAnak(bagian, label));

export const punyaButir = (row: BarisTemuan, nilai: string) =>
  butirTemuan(row).some(({ bagian, label }) => cocokAnak(nilai, bagian, label));

export function judulTemuan({ asetGarduId, kodeGardu, segmen, zona }: BarisTemuan): string {
  if (asetGarduId) return kodeGardu || 'Gardu';
  return segmen?.trim() || zona?.trim() || '—';
}

/** The first defect with its quantity, and how many others there are. */
export function ringkasItem({ items }: BarisTemuan): { teks: string; lainnya: number } {
  const pertama = items?.[0];
  if (!pertama) return { teks: 'Tanpa item pekerjaan', lainnya: 0 };
  const nama = pertama.jenis?.trim() || pertama.kategori?.trim() || '—';
  const { jumlah } = pertama;
  const teks = typeof jumlah === 'number' && jumlah > 1 ? `${nama} (${jumlah})` : nama;
  return { teks, lainnya: items.length - 1 };
}

/** The time at which a finding was made, or its day when that isn't known. */
export function waktuTemuan({ createdAt, tanggalTemuan: tanggal }: BarisTemuan): string {
  const jam = jamLokal(createdAt);
  if (jam) return jam;
  const teks = tanggal ?? createdAt;
  if (!teks) return '—';
  const hari = toInstant(teks);
  if (Number.isNaN(hari.getTime())) return teks.slice(0, 10);
  return `${String(hari.getDate()).padStart(2, '0')} ${BULAN_PENDEK[hari.getMonth()]}`;
}

/** The photo of a row. One that waits on this phone is shown from there, also with a signal. */
export function fotoTemuan(row: BarisTemuan, width: number): string | null {
  const draf = row[DRAFT_THUMB];
  if (draf) return draf;
  const pertama = row.fotoUrls?.[0];
  if (pertama === undefined) return null;
  return isLocalUri(pertama) ? pertama : buildFotoTemuanUrl(row.id, 0, { width, version: versiFoto(pertama) });
}

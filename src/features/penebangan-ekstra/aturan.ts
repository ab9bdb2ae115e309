import type { PendingFotoOverride } from '@/shared/foto-queue/hooks';
import { buildFotoPenebanganUrl } from '@/shared/foto/alamat';
import type { Baris } from '@/shared/laporan/baris-daftar';
import { fotoSlot } from '@/shared/laporan/foto-slot';
import type { PenebanganEkstra } from '@/shared/schemas/penebangan-ekstra';
import { formatTanggalId } from '@/shared/ui/format-tanggal';
import { angka } from '@/shared/util/angka';
import { jamLokal } from '@/shared/util/hari';
import { gabungTeks } from '@/shared/util/teks';
import { toInstant } from '@/shared/util/wita';

export type BarisTebang = Baris<PenebanganEkstra>;

export const TEMPAT_FOTO = ['sebelum', 'sesudah', 'batang'] as const;

/** Width to height: three upright photos side by side. */
export const RASIO_KOLASE = 2.2575;
export const JUDUL_KOLASE = 'Collage Sebelum · Sesudah · Batang';

export const jumlahPohon = (row: BarisTebang): number => angka(row.jumlahPohon);

/** "Mangga · Ø 20-30 cm × 3". */
export function ringkasPohon(row: BarisTebang): string {
  const pohon = gabungTeks(' · ', [row.jenisPohon, row.diameter && `Ø ${row.diameter}`]);
  const jumlah = jumlahPohon(row);
  const kali = jumlah > 0 && `× ${Number.isInteger(jumlah) ? jumlah : jumlah.toFixed(1)}`;
  return gabungTeks(' ', [pohon, kali]) || '—';
}

export function fotoTebang(laporan: BarisTebang, antre?: PendingFotoOverride) {
  return fotoSlot({
    id: laporan.id,
    grup: {
      sebelum: { judul: 'Foto Sebelum', tersimpan: laporan.fotoSebelumUrls },
      sesudah: { judul: 'Foto Sesudah', tersimpan: laporan.fotoSesudahUrls },
      batang: { judul: 'Foto Batang', tersimpan: laporan.fotoBatangUrls },
      collage: { judul: JUDUL_KOLASE, tersimpan: [laporan.collageUrl] },
    },
    alamatFoto: buildFotoPenebanganUrl,
    antre,
  });
}

/** The photo that stands for a report. One in the queue comes first; a stored collage is too wide for a tile. */
export function pickThumbnail(row: BarisTebang, width: number, antre?: PendingFotoOverride): string | null {
  const diAntrean = antre?.collage ?? antre?.sesudah ?? antre?.sebelum ?? antre?.batang;
  if (diAntrean) return diAntrean;
  const { alamat } = fotoTebang(row);
  return alamat('sesudah', width) ?? alamat('sebelum', width) ?? alamat('batang', width);
}

/** "5 Mar 2026 · 14:30" by the phone's own clock, unlike the other reports. */
export function waktuLokal(nilai: string | Date | null | undefined): string | null {
  const waktu = nilai ? toInstant(nilai) : null;
  if (!waktu || Number.isNaN(waktu.getTime())) return null;
  return `${formatTanggalId(waktu)} · ${jamLokal(waktu)}`;
}

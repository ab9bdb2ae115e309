import { statusLaporan, type Laporan } from '@/shared/laporan/rekaman';

export const JUDUL_TERKUNCI = 'Laporan ini tidak bisa Anda edit';

/** Why a user isn't offered the edit that has led him to a report, and whose report it is. */
export function mengapaTerkunci(laporan: Laporan, userId: string | undefined): string {
  const bisaDiperbaiki = ['DRAFT', 'REJECT'].includes(statusLaporan(laporan));
  if (!bisaDiperbaiki || !laporan.createdBy || laporan.createdBy === userId) return 'Statusnya mungkin sudah berubah.';
  return `Laporan ini dibuat oleh ${laporan.createdByName || 'petugas lain'}, jadi dia yang memperbaikinya.`;
}

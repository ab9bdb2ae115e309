import { showDialog } from '@/shared/ui/dialog/dialog';
import { hariIniLokal } from '@/shared/util/hari';
import { formatTanggalLengkap } from '@/shared/util/wita';

/**
 * What to tell whoever has saved a record of another month; null for one of this month. A list begins with this month, so he doesn't find
 * it there, and would record it once more.
 */
export function pesanBulanLain(rekaman: string, tanggal: string): string | null {
  if (tanggal.slice(0, 7) === hariIniLokal().slice(0, 7)) return null;
  return `${rekaman} ${formatTanggalLengkap(tanggal)} tersimpan di tanggal itu. Untuk melihatnya di Rekap, pilih periode bulannya.`;
}

/** Tells it in a dialog of its own. */
export function kabarkanBulanLain(judul: string, rekaman: string, tanggal: string): void {
  const pesan = pesanBulanLain(rekaman, tanggal);
  if (pesan) showDialog(judul, pesan);
}

import { showDialog } from '@/shared/ui/dialog/dialog';
import { hariIniLokal } from '@/shared/util/hari';
import { formatTanggalLengkap } from '@/shared/util/wita';

/**
 * Tells that a record of another month was saved. A list begins with this month, so whoever goes back there doesn't find it, and would
 * record it once more.
 */
export function kabarkanBulanLain(judul: string, rekaman: string, tanggal: string): void {
  if (tanggal.slice(0, 7) === hariIniLokal().slice(0, 7)) return;
  showDialog(
    judul,
    `${rekaman} ${formatTanggalLengkap(tanggal)} tersimpan di tanggal itu. Untuk melihatnya di Rekap, pilih periode bulannya.`,
  );
}

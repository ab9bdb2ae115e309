import type { HasilInspeksi } from '../rekaman';
import { itemTemuan } from './hasil';

interface Berstatus {
  status?: string | null;
}

/** Nobody has taken the finding up. One that tells no status counts as new. */
export const masihOpen = ({ status }: Berstatus): boolean => !status || status.trim().toUpperCase() === 'OPEN';

/** Somebody has taken the finding up. One that tells no status doesn't count. */
export const sudahDitindaklanjuti = ({ status }: Berstatus): boolean =>
  !!status && !['OPEN', 'CANCELLED'].includes(status.toUpperCase());

/** The server makes one finding of a result's vegetation items, and one of all its others with the measurements. */
export function jumlahTemuanDariHasil(
  hasil: Pick<HasilInspeksi, 'kondisi' | 'temuanDihapus' | 'items' | 'pengukuran'>,
): number {
  if (hasil.temuanDihapus) return 0;
  return new Set(itemTemuan(hasil).map(({ kategori }) => kategori.trim().toUpperCase() === 'VEGETASI')).size;
}

/** The open findings that a cancellation would cancel too, with those that the server has yet to make. */
export function jumlahTemuanOpenSesi(hasil: readonly HasilInspeksi[]): number {
  return hasil.reduce(
    (jumlah, satu) =>
      jumlah + (satu.temuan.length > 0 ? satu.temuan.filter(masihOpen).length : jumlahTemuanDariHasil(satu)),
    0,
  );
}

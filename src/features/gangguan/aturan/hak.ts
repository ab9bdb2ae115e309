import type { BarisGangguan } from '../rekaman';

/** The server has refused this new outage, so it would refuse each change of it too. */
export const pencatatanDitolak = ({ lokal, kirim }: BarisGangguan): boolean =>
  lokal && kirim?.keadaan === 'gagal' && kirim.aksi === 'catat';

/**
 * Whether a user may change or cancel an outage: as the server says, and until it has the outage, whoever recorded it.
 */
export function bolehUbah(baris: BarisGangguan, bolehKelola: boolean, userId: string | undefined): boolean {
  if (baris.status !== 'AKTIF' || pencatatanDitolak(baris)) return false;
  return baris.lokal ? baris.createdBy === userId : bolehKelola;
}

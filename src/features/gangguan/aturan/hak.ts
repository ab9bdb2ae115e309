import { canCreateInModule } from '@/shared/auth/roles';

import type { BarisGangguan } from '../rekaman';

/** The server has refused this new outage, so it would refuse each change of it too. */
export const pencatatanDitolak = ({ lokal, kirim }: BarisGangguan): boolean =>
  lokal && kirim?.keadaan === 'gagal' && kirim.aksi === 'catat';

interface Pengguna {
  id?: string;
  role?: string | null;
}

/** Whether a user can mend a refused outage. Whose new role records none would be refused again, whatever he changes. */
export const bolehPerbaiki = ({ createdBy }: BarisGangguan, user: Pengguna | null | undefined): boolean =>
  createdBy === user?.id && canCreateInModule(user?.role, 'gangguan');

/**
 * Whether a user may change or cancel an outage: as the server says, and until it has the outage, whoever recorded it. One
 * that was only seen in its list is offered to those who record outages, since the list holds no others than theirs.
 */
export function bolehUbah(
  baris: BarisGangguan,
  bolehKelola: boolean | null | undefined,
  user: Pengguna | null | undefined,
): boolean {
  if (baris.status !== 'AKTIF' || pencatatanDitolak(baris)) return false;
  if (baris.lokal) return baris.createdBy === user?.id;
  return bolehKelola ?? canCreateInModule(user?.role, 'gangguan');
}

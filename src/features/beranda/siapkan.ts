import { fokusWajib } from '@/features/fokus/peran';
import type { Role } from '@/shared/auth/roles';
import { siapkanLayar } from '@/shared/ui/alamat';

/**
 * Fetches the scripts of the home that this role begins with, while the layout around it is still on its way. A failure
 * is left to the screen itself, which asks again.
 */
export function siapkanBeranda(role: Role): void {
  void siapkanLayar('/');
  const beranda = fokusWajib(role)
    ? import('@/features/fokus/bagian/LayarFokus').then(({ siapkanTampilan }) => siapkanTampilan(role))
    : import('./bagian/BerandaLengkap');
  beranda.catch(() => {});
}

import { labelPeranTampil } from '@/shared/auth/roles';
import type { SessionUser } from '@/shared/auth/schemas';
import { gabungTeks, hurufJudul } from '@/shared/util/teks';

import type { SiapOfflineFokus } from '../../siap-offline/use-siap-offline';

type Pengguna = Pick<SessionUser, 'role' | 'up3' | 'ulp' | 'name'>;

type KeadaanOffline = SiapOfflineFokus['keadaan'];

const TEKS_OFFLINE: Readonly<Partial<Record<KeadaanOffline, string>>> = {
  offline: 'Offline',
  menyiapkan: 'Menyiapkan offline…',
  sebagian: 'Sebagian belum terunduh',
};

/** What the top card says of the offline readiness. Null when there is nothing to say. */
export const teksOffline = (keadaan: KeadaanOffline | undefined): string | null =>
  (keadaan && TEKS_OFFLINE[keadaan]) ?? null;

const tanpaAwalan = (teks: string | null | undefined, awalan: RegExp) => (teks ?? '').trim().replace(awalan, '').trim();

function labelUnit({ up3, ulp }: Pengguna): string | null {
  const namaUlp = tanpaAwalan(ulp, /^ULP\s+/i);
  if (namaUlp && namaUlp.toUpperCase() !== 'ALL') return `ULP ${hurufJudul(namaUlp)}`;
  const namaUp3 = tanpaAwalan(up3, /^UP3\s+/i);
  return namaUp3 && `UP3 ${hurufJudul(namaUp3)}`;
}

/** The role and the unit, such as "Yantek · ULP Kota Timur". */
export const teksPeranUnit = (user: Pengguna | null): string =>
  user ? gabungTeks(' · ', [labelPeranTampil(user.role), labelUnit(user)]) : '';

export const namaTampil = (user: Pengguna | null): string => hurufJudul(user?.name ?? '') || 'Pengguna';

import { resolveEksekusiRoute } from '@/features/work-order/rute';
import type { Role } from '@/shared/auth/roles';
import { useAuth } from '@/shared/auth/store';
import { DAY_MS, MINUTE_MS } from '@/shared/util/durasi';
import { isPlainObject } from '@/shared/util/json';

import { fokusApi } from './api';
import { NAMA_TEMUAN_OPEN } from './kunci';
import { KLASIFIKASI, normalisasiTemuanOpen, type BarisTemuanOpen } from './rekaman-temuan-open';
import { bacaSalinan, useSumberTersimpan, type SumberTersimpan } from './use-sumber-tersimpan';

const PEMANTAU: readonly Role[] = ['TL_ULP', 'TL_UP3'];

/** Whether open findings belong to the queue of a role: it leads, or it can mend some of them. */
export function bolehTemuanOpen(role: Role | null | undefined): boolean {
  if (!role) return false;
  return PEMANTAU.includes(role) || KLASIFIKASI.some((satu) => resolveEksekusiRoute(role, satu) !== null);
}

const UMUR_SALINAN_MS = 3 * DAY_MS;

const TEMUAN_OPEN: SumberTersimpan<BarisTemuanOpen[]> = {
  nama: NAMA_TEMUAN_OPEN,
  ambil: fokusApi.temuanOpen,
  segarMs: 5 * MINUTE_MS,
  keSalinan: (rows) => ({ at: Date.now(), rows }),
  dariSalinan(salinan) {
    if (!isPlainObject(salinan) || typeof salinan.at !== 'number') return null;
    return Date.now() - salinan.at <= UMUR_SALINAN_MS ? normalisasiTemuanOpen(salinan.rows) : null;
  },
};

/** Those that the phone has kept of the last answer. */
export const bacaSalinanTemuanOpen = async (userId: string): Promise<BarisTemuanOpen[]> =>
  (await bacaSalinan(TEMUAN_OPEN, userId)) ?? [];

const KOSONG: BarisTemuanOpen[] = [];

/** The open findings that the user's role may see in its queue, also without a signal. */
export function useTemuanOpenFokus() {
  const role = useAuth(({ user }) => user?.role);
  const boleh = bolehTemuanOpen(role);
  const { data, terjawab, isError, muatUlang, isFetching } = useSumberTersimpan(TEMUAN_OPEN, {
    aktif: boleh,
    kunci: [role ?? ''],
  });
  return { data: (boleh && data) || KOSONG, terjawab: !boleh || terjawab, isError, muatUlang, isFetching };
}

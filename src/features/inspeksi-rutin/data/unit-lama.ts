import { useAuth } from '@/shared/auth/store';
import { buatUlpScope } from '@/shared/wilayah/scope';

import { daftarSesiAktif } from '../aturan/sesi';
import { useSusulanDraft } from './draf-susulan';
import { sesiMilik } from './sesi';

/** Whether a patrol or a late entry goes on that was begun in a unit which the user has left since. */
export async function adaPatroliUnitLama(userId: string): Promise<boolean> {
  const { aktifTier } = await sesiMilik(userId);
  await useSusulanDraft.getState().muat(userId);
  const { draft } = useSusulanDraft.getState();
  const { user } = useAuth.getState();
  const { matchesRecord } = buatUlpScope(user ?? {});
  const berjalan = [...daftarSesiAktif(aktifTier), ...(draft?.hasil.length ? [draft] : [])];
  return berjalan.some(({ up3 = null, ulp = null }) => !matchesRecord(ulp, up3, null));
}

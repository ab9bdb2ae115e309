import { canCreateInModule } from '@/shared/auth/roles';
import { useAuth } from '@/shared/auth/store';

import { usePulihkanSesiInspeksi } from '../data/pulihkan';

/** Draws nothing. Keeps the running patrols right for everybody who may record one, whatever screen is open. */
export function PemulihSesiInspeksi(): null {
  const role = useAuth((state) => state.user?.role);
  usePulihkanSesiInspeksi(canCreateInModule(role, 'inspeksi-rutin'));
  return null;
}

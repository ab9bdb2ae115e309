import { clearSyncUserScope, setSyncUserScope } from '@/shared/monitoring/sync-breadcrumb';
import { kunciWilayah } from '@/shared/util/kunci-wilayah';

import { type SessionUser } from './schemas';

/** Crash reports say who was signed in, by id, role and units. */
export function setCrashScope(user: SessionUser | null): void {
  if (!user) return clearSyncUserScope();
  const { id, role, ulp, up3 } = user;
  setSyncUserScope({ id, role, ulpKey: kunciWilayah(ulp, 'ULP') || null, up3Key: kunciWilayah(up3, 'UP3') || null });
}

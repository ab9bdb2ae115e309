import type { SessionUser } from '@/shared/auth/schemas';
import { getPowerSync } from '@/shared/replica/powersync';
import { kunciWilayah } from '@/shared/util/kunci-wilayah';

import type { WilayahLain } from '../aturan/hp-bersama';

/** Whether the replica holds substations, and none of the user's unit. A ULP of "ALL" stands for the whole UP3. */
export async function cekWilayahDataAset(user: Pick<SessionUser, 'role' | 'ulp' | 'up3'>): Promise<WilayahLain | null> {
  const ulp = kunciWilayah(user.ulp, 'ULP');
  const [unit, kolom, kunci] =
    ulp && ulp !== 'ALL' ? ['ULP', 'ulp_key', ulp] : ['UP3', 'up3_key', kunciWilayah(user.up3, 'UP3')];
  if (user.role === 'ADMIN' || !kunci) return null;

  const replica = getPowerSync();
  const [jumlah] = await replica.all<{ total: number; milik: number | null }>(
    `SELECT COUNT(*) AS total, SUM(CASE WHEN ${kolom} = ? THEN 1 ELSE 0 END) AS milik FROM aset_gardu`,
    [kunci],
  );
  if (!jumlah?.total || jumlah.milik) return null;

  const [terbanyak] = await replica.all<{ k: string | null }>(
    `SELECT ${kolom} AS k FROM aset_gardu GROUP BY ${kolom} ORDER BY COUNT(*) DESC LIMIT 1`,
  );
  return { milikWilayahLain: `${unit} ${terbanyak?.k ?? 'lain'}`, wilayahSaya: `${unit} ${kunci}` };
}

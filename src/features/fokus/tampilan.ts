import { useMemo } from 'react';

import { keyValueStore } from '@/platform/key-value';
import { useSetelan } from '@/shared/secure/use-setelan';

import type { GantiJenis } from './bagian/kerangka/props';
import type { JenisFokus } from './peran';

const kunciTampilan = (userId: string) => `dorirur.fokus.tampilan.${userId}`;
const uraiTampilan = (teks: string | null): JenisFokus => (teks === 'inspeksi' ? teks : 'eksekutor');

/**
 * The view that a team lead looks at. The choice is kept for each user, also over a sign-out. Undefined until the phone has
 * told it.
 */
export function useTampilanFokus(userId: string): GantiJenis | undefined {
  const { nilai, simpan } = useSetelan(kunciTampilan(userId), uraiTampilan, { di: keyValueStore });
  return useMemo(() => nilai && { nilai, onUbah: simpan }, [nilai, simpan]);
}

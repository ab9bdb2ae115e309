import type { QueryClient } from '@tanstack/react-query';

import { keyValueStore } from '@/platform/key-value';
import { useAuth } from '@/shared/auth/store';
import { isPlainObject, parseJson } from '@/shared/util/json';

import type { BarisTemuanOpen } from './rekaman-temuan-open';
import { kunciSalinan } from './use-sumber-tersimpan';

export const NAMA_TEMUAN_OPEN = 'temuan-open';

/**
 * Takes a finding off the list of open ones, now that the server has a report on it. Without a signal the list isn't read
 * again, and the same work would be offered once more. The list stays as old as it was.
 */
export async function lepasTemuanOpen(temuanId: string, client: QueryClient): Promise<void> {
  const { user } = useAuth.getState();
  if (!user) return;
  const lain = ({ id }: Pick<BarisTemuanOpen, 'id'>) => id !== temuanId;
  for (const { queryKey, state } of client
    .getQueryCache()
    .findAll({ queryKey: ['fokus', NAMA_TEMUAN_OPEN, user.id] })) {
    client.setQueryData<BarisTemuanOpen[]>(queryKey, (rows) => rows?.filter(lain), { updatedAt: state.dataUpdatedAt });
  }
  const kunci = kunciSalinan(NAMA_TEMUAN_OPEN, user.id);
  const salinan = parseJson((await keyValueStore.get(kunci)) ?? '');
  if (!isPlainObject(salinan) || !Array.isArray(salinan.rows)) return;
  const rows = (salinan.rows as BarisTemuanOpen[]).filter(lain);
  if (rows.length < salinan.rows.length) await keyValueStore.set(kunci, JSON.stringify({ ...salinan, rows }));
}

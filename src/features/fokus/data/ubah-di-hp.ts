import type { QueryClient } from '@tanstack/react-query';

import { keyValueStore } from '@/platform/key-value';
import { QK_FOKUS } from '@/shared/api/kunci-kueri';
import { useAuth } from '@/shared/auth/store';
import { isPlainObject, parseJson, type PlainObject } from '@/shared/util/json';

import { kunciSalinan } from './use-sumber-tersimpan';

interface Ubahan<Data> {
  /** The name of the source whose answer changes. */
  nama: string;
  data: (lama: Data) => Data;
  /** Null for a copy that stays as it is, or that nothing can be made of. */
  salinan: (lama: PlainObject) => object | null;
}

/**
 * Changes what the phone has of a source, now that the server has something new from here. Without a signal the source isn't
 * read again. It stays as old as it was.
 */
export async function ubahDiHp<Data>(client: QueryClient, { nama, data, salinan }: Ubahan<Data>): Promise<void> {
  const { user } = useAuth.getState();
  if (!user) return;
  for (const { queryKey, state } of client.getQueryCache().findAll({ queryKey: [...QK_FOKUS, nama, user.id] })) {
    client.setQueryData<Data>(queryKey, (lama) => lama && data(lama), { updatedAt: state.dataUpdatedAt });
  }
  const kunci = kunciSalinan(nama, user.id);
  const lama = parseJson((await keyValueStore.get(kunci)) ?? '');
  const baru = isPlainObject(lama) && salinan(lama);
  if (baru) await keyValueStore.set(kunci, JSON.stringify({ ...baru, cakupan: lama.cakupan }));
}

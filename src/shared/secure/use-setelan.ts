import { useQuery, useQueryClient } from '@tanstack/react-query';

import { TANPA_MENUNGGU } from '../network/net';
import { secureStore } from './storage';

interface Setelan {
  /** As it is stored; null when nothing is, and undefined until the phone has answered. */
  teks: string | null | undefined;
  /** It holds at once. A choice that can't be stored still holds until the app ends. */
  simpan: (teks: string) => void;
}

const bacaTersimpan = (kunci: string) => secureStore.get(kunci);

/** One setting of the phone, by its key in the secure store. Every screen that shows it follows a change. */
export function useSetelan(kunci: string, baca = bacaTersimpan): Setelan {
  const client = useQueryClient();
  const queryKey = ['setelan', kunci];
  const { data: teks } = useQuery({
    ...TANPA_MENUNGGU,
    queryKey,
    queryFn: () => baca(kunci),
    staleTime: Infinity,
  });

  function simpan(baru: string): void {
    // A read that is still under way must not undo the choice.
    void client.cancelQueries({ queryKey });
    client.setQueryData(queryKey, baru);
    secureStore.set(kunci, baru).catch(() => {});
  }
  return { teks, simpan };
}

import { useQuery, useQueryClient } from '@tanstack/react-query';

import { TANPA_MENUNGGU } from '@/shared/network/net';
import { secureStore } from '@/shared/secure/storage';

import { bacaMapType, type MapType } from './jenis-peta';

/** The kind of map that was last chosen on a screen, kept on the phone under this key, and a function that chooses. */
export function useJenisPeta(kunci: string): [MapType, (jenis: MapType) => void] {
  const client = useQueryClient();
  const queryKey = ['jenis-peta', kunci];
  const { data = 'standard' } = useQuery({
    ...TANPA_MENUNGGU,
    queryKey,
    queryFn: async () => bacaMapType(await secureStore.get(kunci)),
    staleTime: Infinity,
  });

  function pilih(jenis: MapType): void {
    // A read that is still under way must not undo the choice.
    void client.cancelQueries({ queryKey });
    client.setQueryData(queryKey, jenis);
    secureStore.set(kunci, jenis).catch(() => {});
  }
  return [data, pilih];
}

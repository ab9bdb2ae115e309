import { useQuery } from '@tanstack/react-query';

import { useKatalog } from '@/components/daftar/use-katalog';
import { useTerhubung } from '@/shared/network/net';
import { MINUTE_MS } from '@/shared/util/durasi';

import { asetPeralatanApi, type SaringanPeralatan } from './api';

const KATALOG_PERALATAN = { kunci: 'aset-peralatan', ...asetPeralatanApi };

export const useKatalogPeralatan = (saringan: SaringanPeralatan) => useKatalog(KATALOG_PERALATAN, saringan);

export function usePeralatanDetail(id: string) {
  const terhubung = useTerhubung();
  return useQuery({
    queryKey: ['aset-peralatan', 'detail', id],
    queryFn: () => asetPeralatanApi.detail(id),
    enabled: id !== '' && terhubung,
    staleTime: MINUTE_MS,
    retry: 1,
  });
}

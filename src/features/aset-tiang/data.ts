import { keepPreviousData, useQuery } from '@tanstack/react-query';

import { jawabanSaringan, useKatalog, useRekamanKatalog } from '@/components/daftar/use-katalog';
import { TANPA_MENUNGGU, useTerhubung } from '@/shared/network/net';
import { MINUTE_MS } from '@/shared/util/durasi';

import { asetTiangApi, paramSaringan, type SaringanTiang } from './api';

export const KUNCI_TIANG = 'aset-tiang';
const KATALOG_TIANG = { kunci: KUNCI_TIANG, ...asetTiangApi };

export const useKatalogTiang = (saringan: SaringanTiang) => useKatalog(KATALOG_TIANG, paramSaringan(saringan));

/**
 * The poles that match, as points for a map. Without `data` and `isLoading` they can't be had: the request has failed, or
 * there is no connection.
 */
export function useTitikTiang(saringan: SaringanTiang, aktif = true) {
  const terhubung = useTerhubung();
  const params = paramSaringan(saringan);
  const kueri = useQuery({
    ...TANPA_MENUNGGU,
    queryKey: [KUNCI_TIANG, 'titik', params],
    queryFn: () => asetTiangApi.titik(params),
    enabled: aktif && terhubung,
    staleTime: 5 * MINUTE_MS,
    retry: 1,
    placeholderData: keepPreviousData,
  });
  const data = jawabanSaringan(kueri);
  return { data, isLoading: !data && kueri.isFetching, muatLagi: kueri.refetch };
}

export const useTiangDetail = (id: string, pilihan?: { staleTime: number }) =>
  useRekamanKatalog(KUNCI_TIANG, id, () => asetTiangApi.detail(id), pilihan);

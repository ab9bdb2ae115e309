import { useKatalog, useRekamanKatalog } from '@/components/daftar/use-katalog';

import { asetPeralatanApi, type SaringanPeralatan } from './api';

const KATALOG_PERALATAN = { kunci: 'aset-peralatan', ...asetPeralatanApi };

export const useKatalogPeralatan = (saringan: SaringanPeralatan) => useKatalog(KATALOG_PERALATAN, saringan);

export const usePeralatanDetail = (id: string) =>
  useRekamanKatalog(KATALOG_PERALATAN.kunci, id, () => asetPeralatanApi.detail(id));

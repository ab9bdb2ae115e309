import { apiClient } from '@/shared/api/client';
import { bukanPesan } from '@/shared/api/daftar-jawaban';
import { pathSegment } from '@/shared/offline/server-record';

import { bacaDetail, bacaHalaman, bacaRingkasan } from './rekaman';

const JALUR = '/api/aset-peralatan';

export interface SaringanPeralatan {
  jenis?: string;
  ulp?: string;
  q?: string;
}

/** The register is on the server only. */
export const asetPeralatanApi = {
  async daftar(saringan: SaringanPeralatan, { limit, offset }: { limit: number; offset: number }) {
    const { data } = await apiClient.get(JALUR, { params: { ...saringan, limit, offset } });
    return bacaHalaman(bukanPesan(data), offset);
  },
  async ringkasan(saringan: SaringanPeralatan) {
    const { data } = await apiClient.get(`${JALUR}/ringkasan`, { params: { ...saringan } });
    return bacaRingkasan(bukanPesan(data));
  },
  async detail(id: string) {
    return bacaDetail((await apiClient.get(`${JALUR}/${pathSegment(id)}`)).data);
  },
};

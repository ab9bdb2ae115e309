import { apiClient } from '@/shared/api/client';
import { bukanPesan } from '@/shared/api/daftar-jawaban';

import type { ModulPapan } from './aturan';
import { bacaPapan, bacaRincian } from './rekaman';

const BATAS_PERINGKAT = 200;
const BATAS_RINCIAN = 200;

interface Periode {
  /** Days, both included. Missing ones are no limit. */
  from?: string;
  to?: string;
  limit?: number;
}

export interface TanyaPapan extends Periode {
  modul: ModulPapan;
  up3?: string;
  ulp?: string;
}

/** One officer's entries, or those of all officers of a ULP. */
export interface TanyaRincian extends Periode {
  modul: string;
  userId?: string;
  ulpPetugas?: string;
}

/** The server works out points and ranks from the reports at each request. The app only shows them. */
export const peringkatApi = {
  async papan({ modul, from, to, up3, ulp, limit = BATAS_PERINGKAT }: TanyaPapan) {
    const { data } = await apiClient.get('/api/poin/peringkat', { params: { modul, from, to, up3, ulp, limit } });
    return bacaPapan(bukanPesan(data));
  },

  async laporan({ modul, userId, ulpPetugas, from, to, limit = BATAS_RINCIAN }: TanyaRincian) {
    const params = { modul, userId, ulpPetugas, from, to, limit };
    return bacaRincian(bukanPesan((await apiClient.get('/api/poin/laporan', { params })).data));
  },
};

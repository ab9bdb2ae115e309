/*
 * Asks the server for the list of feeder books or for a single book, and puts the answer through
 * the readers of rekaman, so that callers get typed records and not the raw answer.
 */
import { apiClient } from '@/shared/api/client';
import { bukanPesan } from '@/shared/api/daftar-jawaban';

import { bacaBuku, bacaDaftarBuku, type BukuPenyulang, type DaftarBukuPenyulang } from './rekaman';

const JALUR = '/api/buku-penyulang';

/** Days of WITA, both included. A missing one is no bound. */
export interface RentangBuku {
  dari?: string;
  sampai?: string;
}

export interface PermintaanBuku extends RentangBuku {
  penyulang: string;
  up3: string;
  /** Empty for the whole feeder. */
  zona: string;
}

export const bukuPenyulangApi = {
  async daftar({ dari, sampai }: RentangBuku): Promise<DaftarBukuPenyulang> {
    const { data } = await apiClient.get(`${JALUR}/daftar`, { params: { dari, sampai } });
    return bacaDaftarBuku(bukanPesan(data));
  },
  async buku({ penyulang, up3, zona, dari, sampai }: PermintaanBuku): Promise<BukuPenyulang> {
    // Empty text for up3 or zona becomes undefined and is no filter: the whole feeder is asked for
    // without a zone.
    const params = { penyulang, up3: up3 || undefined, zona: zona || undefined, dari, sampai };
    return bacaBuku((await apiClient.get(JALUR, { params })).data);
  },
};

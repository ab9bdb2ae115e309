import { apiClient } from '@/shared/api/client';
import { jawabanBerdaftar } from '@/shared/api/daftar-jawaban';
import type { WriteOptions } from '@/shared/api/http';
import { pathSegment } from '@/shared/offline/server-record';

import type { IsiRencana } from './isian';
import { bacaJendela } from './rekaman';

const JALUR = '/api/rencana-kerja';
const pathRencana = (id: string) => `${JALUR}/${pathSegment(id)}`;

export interface TanyaJendela {
  /** Days, both included. */
  from: string;
  to: string;
  /** Keys, as the server names them. */
  pekerjaan?: string;
  up3?: string;
  ulp?: string;
}

/** Plans are read and written with a connection only. */
export const rencanaApi = {
  async jendela({ from, to, pekerjaan, up3, ulp }: TanyaJendela) {
    const { data } = await apiClient.get(JALUR, { params: { from, to, pekerjaan, up3, ulp } });
    return bacaJendela(jawabanBerdaftar(data, 'rencana'));
  },
  async buat(isi: IsiRencana, pilihan?: WriteOptions): Promise<void> {
    await apiClient.post(JALUR, isi, pilihan);
  },
  async ubah(id: string, isi: IsiRencana, pilihan?: WriteOptions): Promise<void> {
    await apiClient.patch(pathRencana(id), isi, pilihan);
  },
  async hapus(id: string, pilihan?: WriteOptions): Promise<void> {
    await apiClient.delete(pathRencana(id), undefined, pilihan);
  },
};

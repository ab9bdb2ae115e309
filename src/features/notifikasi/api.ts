import { apiClient } from '@/shared/api/client';
import { bukanPesan, jawabanBerdaftar } from '@/shared/api/daftar-jawaban';
import { pathSegment } from '@/shared/offline/server-record';

import { BATAS_HALAMAN, normalisasiHalaman, normalisasiJumlah, normalisasiTindakan } from './rekaman';

const JALUR = '/api/notifikasi';

export const notifikasiApi = {
  /** Newest first. `sebelum` is the time of the last notice of the page before. */
  async daftar({ limit = BATAS_HALAMAN, sebelum }: { limit?: number; sebelum?: string } = {}) {
    const { data } = await apiClient.get(JALUR, { params: { limit, sebelum: sebelum || null } });
    return normalisasiHalaman(jawabanBerdaftar(data, 'rows'));
  },

  async jumlah(): Promise<number> {
    // A count of 0 also takes all notices out of the phone's shade.
    const { belumDibaca } = bukanPesan((await apiClient.get(`${JALUR}/jumlah`)).data);
    return normalisasiJumlah(belumDibaca) ?? 0;
  },

  async tindakan() {
    return normalisasiTindakan(bukanPesan((await apiClient.get(`${JALUR}/tindakan`)).data));
  },

  async baca(id: string): Promise<void> {
    await apiClient.post(`${JALUR}/${pathSegment(id)}/baca`);
  },

  async bacaSemua(): Promise<void> {
    const isDone = async () => (await notifikasiApi.jumlah()) === 0;
    await apiClient.post(`${JALUR}/baca-semua`, undefined, { isDone });
  },
};

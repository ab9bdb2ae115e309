import { apiClient } from '@/shared/api/client';
import { jawabanBerdaftar } from '@/shared/api/daftar-jawaban';
import { objectAnswer, UNKNOWN_ANSWER } from '@/shared/api/http';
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
    const { belumDibaca } = objectAnswer((await apiClient.get(`${JALUR}/jumlah`)).data);
    // A count of 0 would also take all notices out of the phone's shade.
    if (belumDibaca === undefined) throw new Error(UNKNOWN_ANSWER);
    return normalisasiJumlah(belumDibaca) ?? 0;
  },

  async tindakan() {
    return normalisasiTindakan(jawabanBerdaftar((await apiClient.get(`${JALUR}/tindakan`)).data, 'rows'));
  },

  async baca(id: string): Promise<void> {
    await apiClient.post(`${JALUR}/${pathSegment(id)}/baca`);
  },

  async bacaSemua(): Promise<void> {
    await apiClient.post(`${JALUR}/baca-semua`);
  },
};

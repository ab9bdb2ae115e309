import { apiClient, isGone } from '@/shared/api/client';
import { bukanPesan, jawabanBerdaftar } from '@/shared/api/daftar-jawaban';
import { pathSegment } from '@/shared/offline/server-record';
import { MINUTE_MS } from '@/shared/util/durasi';

import type { Tier } from './rekaman';
import { bacaRincian } from './rekaman-rincian';
import { bacaAktifPerTier, bacaDetail, bacaKunjungan, bacaRingkasan } from './rekaman-server';
import { bacaTiangUlp } from './rekaman-tiang';

const JALUR = '/api/inspeksi-rutin';
const UNDUH_TIANG_MS = 2 * MINUTE_MS;

/** Days of patrols, both included. */
export interface PeriodeSesi {
  dari?: string;
  sampai?: string;
}

// The phone keeps the last lists for times without a signal, so a mere message must not pass for an empty one.
const daftar = async (params: Record<string, string | undefined>) =>
  bacaRingkasan(bukanPesan((await apiClient.get(JALUR, { params })).data).rows);

export const inspeksiRutinApi = {
  /** The user's own sessions. */
  daftarSaya: ({ dari, sampai }: PeriodeSesi = {}) => daftar({ saya: '1', dari, sampai }),

  /** The sessions of the user's area. */
  daftarWilayah: ({ dari, sampai }: PeriodeSesi = {}) => daftar({ dari, sampai }),

  /** The user's running sessions. */
  aktifPerTier: async () => bacaAktifPerTier(bukanPesan((await apiClient.get(`${JALUR}/aktif`)).data)),

  detail: async (id: string, pilihan?: { timeoutMs?: number }) =>
    bacaDetail((await apiClient.get(`${JALUR}/${pathSegment(id)}`, pilihan)).data),

  /** Removes a cancelled session from the server for good. */
  async hapusPermanen(id: string): Promise<void> {
    const alamat = `${JALUR}/${pathSegment(id)}`;
    await apiClient.delete(alamat, undefined, { isDone: () => isGone(alamat) });
  },

  /** When each segment of the user's area was last patrolled. */
  async cakupan(tier: Tier) {
    const { data } = await apiClient.get(`${JALUR}/cakupan`, { params: { tier: String(tier) } });
    return bacaKunjungan(jawabanBerdaftar(data, 'segmen').segmen);
  },

  /** All poles of a ULP, by the ids of their lines. */
  async unduhTiangUlp(ulp: string) {
    const jalur = '/api/aset-jaringan/jtm/tiang-ringkas';
    const { data } = await apiClient.get(jalur, { params: { ulp: ulp || undefined }, timeoutMs: UNDUH_TIANG_MS });
    return bacaTiangUlp(data);
  },
};

export interface PermintaanRincian extends PeriodeSesi {
  penyulang: string;
}

const paramsRincian = ({ penyulang, dari, sampai }: PermintaanRincian) => ({
  penyulang,
  dari: dari || undefined,
  sampai: sampai || undefined,
});

/** The patrols of one feeder. */
export const rincianPenyulangApi = {
  /** The feeder's coverage, results and findings. */
  async rincian(permintaan: PermintaanRincian) {
    const { data } = await apiClient.get(`${JALUR}/penyulang`, { params: paramsRincian(permintaan) });
    return bacaRincian(bukanPesan(data));
  },

  /** The sessions that touched the feeder. */
  riwayat: (permintaan: PermintaanRincian) => daftar(paramsRincian(permintaan)),
};

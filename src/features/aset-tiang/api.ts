import { apiClient, isGone } from '@/shared/api/client';
import { bukanPesan } from '@/shared/api/daftar-jawaban';
import { isServersVerdict, type WriteOptions } from '@/shared/api/http';
import { pathSegment } from '@/shared/offline/server-record';
import { objekAtauKosong, teksLonggar } from '@/shared/util/nilai';

import { bacaDetail, bacaHalaman, bacaRingkasan, bacaTitik, type KategoriTiang } from './rekaman';

const JALUR = '/api/aset-tiang';

export type StatusTiang = 'tanpa_koordinat' | 'belum_dipakai';

/** What a person has chosen. An empty member asks for nothing. */
export interface SaringanTiang {
  kategori?: KategoriTiang | '';
  ulp?: string;
  q?: string;
  status?: StatusTiang | '';
}

/** The members that the server is asked for, so that equal questions share one answer. */
export function paramSaringan({ kategori, ulp, q, status }: SaringanTiang): SaringanTiang {
  const dicari = q?.trim();
  return {
    ...(kategori && { kategori }),
    ...(ulp && { ulp }),
    ...(dicari && { q: dicari }),
    ...(status && { status }),
  };
}

/** The register is on the server only: one ULP can have more than ten thousand poles. */
export const asetTiangApi = {
  async daftar(saringan: SaringanTiang, { limit, offset }: { limit: number; offset: number }) {
    const { data } = await apiClient.get(JALUR, { params: { ...saringan, limit, offset } });
    return bacaHalaman(bukanPesan(data), offset);
  },
  async ringkasan(saringan: SaringanTiang) {
    const { data } = await apiClient.get(`${JALUR}/ringkasan`, { params: { ...saringan } });
    return bacaRingkasan(bukanPesan(data));
  },
  async titik(saringan: SaringanTiang) {
    const { data } = await apiClient.get(`${JALUR}/titik`, { params: { ...saringan } });
    return bacaTitik(bukanPesan(data));
  },
  async detail(id: string) {
    return bacaDetail((await apiClient.get(`${JALUR}/${pathSegment(id)}`)).data);
  },
};

/** Writes go straight to the server, and need a connection. */
export const asetTiangTulisApi = {
  /** Gives the id of the new pole, or null when the answer doesn't name it. */
  async tambah(badan: object): Promise<string | null> {
    return teksLonggar(objekAtauKosong((await apiClient.post(JALUR, badan, { expectsObject: true })).data).id);
  },
  async ubah(id: string, ubahan: object, pilihan?: WriteOptions): Promise<void> {
    await apiClient.patch(`${JALUR}/${pathSegment(id)}`, ubahan, pilihan);
  },
  /** A pole that is gone already counts as deleted: the answer to an earlier try may have been lost. */
  async hapus(id: string): Promise<void> {
    const alamat = `${JALUR}/${pathSegment(id)}`;
    await apiClient.delete(alamat, undefined, { isDone: () => isGone(alamat) }).catch((failure: unknown) => {
      if (!isServersVerdict(failure, 404)) throw failure;
    });
  },
};

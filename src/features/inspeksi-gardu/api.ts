import { apiClient } from '@/shared/api/client';
import { daftarJawaban } from '@/shared/api/daftar-jawaban';
import { objectAnswer } from '@/shared/api/http';
import type { BacaanSatu } from '@/shared/laporan/bacaan';
import { endpointForKind } from '@/shared/offline/server-record';
import { angkaAtauNull, daftarDari, objekAtauKosong, teksAtauNull } from '@/shared/util/nilai';

import {
  bacaBarisLaporan,
  bacaDetailLaporan,
  RESOURCE_LAPORAN_GARDU,
  type DetailLaporanGardu,
  type LaporanInspeksiGardu,
  type Tier,
} from './rekaman';

const JALUR = '/api/inspeksi-gardu';

interface ParamsDaftar {
  tier: Tier;
  /** Days as "YYYY-MM-DD", both included. An empty one is no bound. */
  dari?: string;
  sampai?: string;
}

/** Another inspection of the same substation on the same day. */
export interface Kembar {
  id: string;
  idLaporan: string;
  petugas: string | null;
}

export interface ParamsKembar {
  asetGarduId: string;
  tanggal: string;
  tier: Tier;
  /** The inspection that is being recorded or corrected. */
  kecuali?: string;
}

const bacaKembar = (entri: { id?: unknown; idLaporan?: unknown; petugas?: unknown }): Kembar | null => {
  const { id, idLaporan, petugas } = entri;
  return typeof id === 'string'
    ? { id, idLaporan: teksAtauNull(idLaporan) ?? '', petugas: teksAtauNull(petugas) }
    : null;
};

export const inspeksiGarduApi = {
  async daftar({ tier, dari, sampai }: ParamsDaftar): Promise<{ total: number; rows: LaporanInspeksiGardu[] }> {
    const params = { tier: String(tier), dari: dari || undefined, sampai: sampai || undefined };
    // An empty answer isn't an empty list: the phone would delete its copies.
    const { total, rows } = objectAnswer((await apiClient.get(JALUR, { params })).data);
    const terbaca = daftarJawaban(rows, bacaBarisLaporan);
    return { total: angkaAtauNull(total) ?? terbaca.length, rows: terbaca };
  },

  async detail(id: string): Promise<DetailLaporanGardu> {
    const detail = bacaDetailLaporan((await apiClient.get(endpointForKind(RESOURCE_LAPORAN_GARDU, id))).data);
    if (!detail) throw new Error('Laporan inspeksi gardu tidak terbaca');
    return detail;
  },

  async kembar({ tier, kecuali, ...sisa }: ParamsKembar): Promise<Kembar[]> {
    const params = { ...sisa, tier: String(tier), kecuali: kecuali || undefined };
    const { data } = await apiClient.get(`${JALUR}/kembar`, { params });
    return daftarDari(Array.isArray(data) ? data : objekAtauKosong(data).rows, bacaKembar);
  },
};

/** How the correction form and the offline copies read one inspection. */
export const BACAAN_INSPEKSI_GARDU: BacaanSatu<DetailLaporanGardu> = {
  modul: RESOURCE_LAPORAN_GARDU,
  get: (id) => inspeksiGarduApi.detail(id),
};

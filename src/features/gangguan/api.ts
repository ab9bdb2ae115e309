import { apiClient } from '@/shared/api/client';
import { bukanPesan, daftarJawaban } from '@/shared/api/daftar-jawaban';
import { objectAnswer } from '@/shared/api/http';
import { pathSegment } from '@/shared/offline/server-record';
import { daftarDari, objekAtauKosong } from '@/shared/util/nilai';

import { RESOURCE_GANGGUAN } from './aturan/dasar';
import {
  bacaBarisServer,
  bacaDetail,
  bacaKategoriServer,
  type BarisGangguan,
  type DetailGangguan,
  type KategoriGangguan,
} from './rekaman';

const JALUR = '/api/gangguan';

/** Days in WITA as "YYYY-MM-DD", both included. An empty one is no bound. */
export interface PeriodeGangguan {
  dari?: string;
  sampai?: string;
}

export interface JawabanDaftarGangguan {
  rows: BarisGangguan[];
  /** Whether the user may record outages. */
  bolehCatat: boolean;
}

export const gangguanApi = {
  async daftar({ dari, sampai }: PeriodeGangguan = {}): Promise<JawabanDaftarGangguan> {
    const params = { dari: dari || undefined, sampai: sampai || undefined };
    // An empty answer isn't an empty list: the phone would delete its copies.
    const { rows, bolehCatat } = objectAnswer((await apiClient.get(JALUR, { params })).data);
    return { rows: daftarJawaban(rows, bacaBarisServer), bolehCatat: bolehCatat === true };
  },

  async detail(id: string): Promise<DetailGangguan> {
    const { gangguan, bolehKelola } = objekAtauKosong((await apiClient.get(`${JALUR}/${pathSegment(id)}`)).data);
    const detail = bacaDetail({ ...objekAtauKosong(gangguan), bolehKelola: bolehKelola === true });
    if (!detail) throw new Error('Data gangguan tidak terbaca');
    return detail;
  },

  /** The inactive ones too. */
  async kategori(): Promise<KategoriGangguan[]> {
    const { data } = await apiClient.get(`${JALUR}/kategori`, { params: { semua: '1' } });
    return daftarDari(bukanPesan(data).kategori, bacaKategoriServer);
  },
};

/** How one outage is read, for its screen and for its form. */
export const BACAAN_GANGGUAN = {
  modul: RESOURCE_GANGGUAN,
  get: (id: string) => gangguanApi.detail(id),
  barisUtuh: true,
} as const;

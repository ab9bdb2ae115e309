import { apiClient, isGone } from '@/shared/api/client';
import { bukanPesan, jawabanBerdaftar } from '@/shared/api/daftar-jawaban';
import type { WriteOptions } from '@/shared/api/http';
import { pathSegment } from '@/shared/offline/server-record';
import { objekAtauKosong, teksLonggar } from '@/shared/util/nilai';

import { bacaLines, rapikanKatalog, type JtmKatalog, type JtmLine, type KunciSegmen } from './rekaman';
import {
  bacaBingkai,
  bacaRiwayat,
  bacaSegmen,
  bacaTiangBingkai,
  bacaWilayahTulis,
  type BingkaiJtm,
  type JawabanBingkai,
  type JtmRiwayat,
  type JtmSegmenDetail,
  type TiangBingkai,
  type WilayahTulis,
} from './rekaman-segmen';

export const PATH_LINES = '/api/aset-jaringan/lines';
const JTM = '/api/aset-jaringan/jtm';

async function ambilLines<Hasil>(
  params: { ringkas?: 1 },
  rapikan: (lines: unknown) => Hasil | Promise<Hasil>,
): Promise<Hasil> {
  const { data } = await apiClient.get(PATH_LINES, { params: { kategori: 'JTM', ...params } });
  return rapikan(jawabanBerdaftar(data, 'lines').lines);
}

export const asetJtmApi = {
  lines: (): Promise<JtmLine[]> => ambilLines({}, bacaLines),

  katalog: (): Promise<JtmKatalog[]> => ambilLines({ ringkas: 1 }, rapikanKatalog),

  async segmen({ penyulangKey, zona, segmen }: KunciSegmen): Promise<JtmSegmenDetail | null> {
    return bacaSegmen((await apiClient.get(`${JTM}/segmen`, { params: { penyulangKey, zona, segmen } })).data);
  },

  async riwayat(id: string): Promise<JtmRiwayat[]> {
    const { data } = await apiClient.get(`${JTM}/segmen/riwayat`, { params: { id } });
    return bacaRiwayat(bukanPesan(data));
  },
};

export interface TiangBaruJtm extends Pick<WilayahTulis, 'up3Key' | 'ulpKey'> {
  latitude: number;
  longitude: number;
  /** A pole without a number gets one from the server. */
  nomorTiang?: string;
  jenis?: string;
  ukuranTiang?: string;
  jumlahSirkuit: number | null;
}

/** The requests of the line editor. None of them waits in the outbox. */
export const asetJtmTulisApi = {
  async tiangBingkai({ selatan, barat, utara, timur }: BingkaiJtm): Promise<JawabanBingkai> {
    const bbox = [selatan, barat, utara, timur].map((derajat) => derajat.toFixed(6)).join(',');
    return bacaBingkai(bukanPesan((await apiClient.get(`${JTM}/tiang`, { params: { bbox } })).data));
  },

  async wilayahTulis(): Promise<WilayahTulis[]> {
    return bacaWilayahTulis(bukanPesan((await apiClient.get(`${JTM}/wilayah-tulis`)).data));
  },

  async simpanSegmen(body: object, pilihan?: WriteOptions): Promise<unknown> {
    return (await apiClient.put(`${JTM}/segmen`, body, pilihan)).data;
  },

  async tambahTiang(body: TiangBaruJtm): Promise<TiangBingkai> {
    return bacaTiangBingkai((await apiClient.post(`${JTM}/tiang`, body, { expectsObject: true })).data);
  },

  async hapusTiang(id: string): Promise<void> {
    const isDone = () => isGone(`/api/aset-tiang/${pathSegment(id)}`);
    await apiClient.delete(`${JTM}/tiang/${pathSegment(id)}`, undefined, { isDone });
  },

  async tambahSegmenMaster(body: object, pilihan?: WriteOptions): Promise<{ segmen: string | null }> {
    const { segmen } = objekAtauKosong((await apiClient.post('/api/master-penyulang', body, pilihan)).data);
    return { segmen: teksLonggar(segmen) };
  },
};

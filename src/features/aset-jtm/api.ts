import { apiClient } from '@/shared/api/client';
import { UNKNOWN_ANSWER } from '@/shared/api/http';
import { pathSegment } from '@/shared/offline/server-record';
import { isPlainObject, type PlainObject } from '@/shared/util/json';

import {
  rapikanKatalog,
  rapikanLines,
  type BingkaiJtm,
  type JtmKatalog,
  type JtmLine,
  type JtmRiwayat,
  type JtmSegmenDetail,
  type KunciSegmen,
  type TiangBingkai,
  type WilayahTulis,
} from './rekaman';

export const PATH_LINES = '/api/aset-jaringan/lines';
const JTM = '/api/aset-jaringan/jtm';

const isi = (data: unknown): PlainObject => (isPlainObject(data) ? data : {});
const daftar = <Isi>(nilai: unknown): Isi[] => (Array.isArray(nilai) ? (nilai as Isi[]) : []);

function wajibIsi(data: unknown): PlainObject {
  if (!isPlainObject(data)) throw new Error(UNKNOWN_ANSWER);
  return data;
}

async function ambilLines<Hasil>(params: { ringkas?: 1 }, rapikan: (lines: unknown) => Hasil): Promise<Hasil | null> {
  const { lines } = isi((await apiClient.get(PATH_LINES, { params: { kategori: 'JTM', ...params } })).data);
  return Array.isArray(lines) ? rapikan(lines) : null;
}

export const asetJtmApi = {
  /** Null for an answer that holds no list. Unlike an empty list, it must not replace the copy on the phone. */
  lines: (): Promise<JtmLine[] | null> => ambilLines({}, rapikanLines),

  katalog: (): Promise<JtmKatalog[] | null> => ambilLines({ ringkas: 1 }, rapikanKatalog),

  /** Null when the user's area has no such segment. Lists and sums that the answer lacks count as empty. */
  async segmen({ penyulangKey, zona, segmen }: KunciSegmen): Promise<JtmSegmenDetail | null> {
    const record = isi((await apiClient.get(`${JTM}/segmen`, { params: { penyulangKey, zona, segmen } })).data);
    if (Object.keys(record).length === 0) return null;
    return {
      ...(record as unknown as JtmSegmenDetail),
      tiang: daftar(record.tiang),
      konduktor: daftar(record.konduktor),
      cabang: daftar(record.cabang),
      rantai: daftar(record.rantai),
      panjangMeter: Number(record.panjangMeter ?? 0),
      jumlahTiang: Number(record.jumlahTiang ?? 0),
    };
  },

  async riwayat(id: string): Promise<JtmRiwayat[]> {
    return daftar(isi((await apiClient.get(`${JTM}/segmen/riwayat`, { params: { id } })).data).riwayat);
  },
};

/** With `count` below `total`, the server has sent only some of the frame's poles. */
export interface JawabanBingkai {
  total: number;
  count: number;
  tiang: readonly TiangBingkai[];
}

export interface TiangBaruJtm extends Pick<WilayahTulis, 'up3Key' | 'ulpKey'> {
  latitude: number;
  longitude: number;
  /** Without one the server numbers the pole. */
  nomorTiang?: string;
  jenis?: string;
  ukuranTiang?: string;
  jumlahSirkuit: number | null;
}

const rapikanTiang = (tiang: PlainObject): TiangBingkai => ({
  ...(tiang as unknown as TiangBingkai),
  saluran: daftar(tiang.saluran),
});

/** What the line editor asks and sends. None of it waits in the outbox. */
export const asetJtmTulisApi = {
  async tiangBingkai({ selatan, barat, utara, timur }: BingkaiJtm): Promise<JawabanBingkai> {
    const bbox = [selatan, barat, utara, timur].map((derajat) => derajat.toFixed(6)).join(',');
    const jawaban = wajibIsi((await apiClient.get(`${JTM}/tiang`, { params: { bbox } })).data);
    const tiang = daftar(jawaban.tiang).filter(isPlainObject).map(rapikanTiang);
    return { total: Number(jawaban.total ?? tiang.length), count: Number(jawaban.count ?? tiang.length), tiang };
  },

  async wilayahTulis(): Promise<WilayahTulis[]> {
    return daftar(isi((await apiClient.get(`${JTM}/wilayah-tulis`)).data).wilayah);
  },

  async simpanSegmen(body: object): Promise<unknown> {
    return (await apiClient.put(`${JTM}/segmen`, body)).data;
  },

  async tambahTiang(body: TiangBaruJtm): Promise<TiangBingkai> {
    return rapikanTiang(wajibIsi((await apiClient.post(`${JTM}/tiang`, body)).data));
  },

  async hapusTiang(id: string): Promise<void> {
    await apiClient.delete(`${JTM}/tiang/${pathSegment(id)}`);
  },

  async tambahSegmenMaster(body: object): Promise<{ segmen: string | null }> {
    const { segmen } = isi((await apiClient.post('/api/master-penyulang', body)).data);
    return { segmen: typeof segmen === 'string' ? segmen : null };
  },
};

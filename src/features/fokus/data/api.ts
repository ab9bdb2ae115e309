import { apiClient } from '@/shared/api/client';
import { jawabanBerdaftar } from '@/shared/api/daftar-jawaban';
import { isServersVerdict } from '@/shared/api/http';
import { isPlainObject } from '@/shared/util/json';

import {
  normalisasiGarduJatuhTempo,
  normalisasiGarduPerluUkur,
  normalisasiRekap,
  type DataGarduJatuhTempo,
  type DataGarduPerluUkur,
  type DataRekapHariIni,
} from './rekaman';
import { normalisasiTemuanOpen, type BarisTemuanOpen } from './rekaman-temuan-open';

/** Null when the server doesn't have this path yet. */
async function ambilBilaAda<Data>(
  path: string,
  baca: (jawaban: unknown) => Data,
  params?: Record<string, string>,
): Promise<Data | null> {
  try {
    return baca((await apiClient.get(path, { params })).data);
  } catch (failure) {
    if (isServersVerdict(failure, 404)) return null;
    throw failure;
  }
}

/** A mere message of the server, such as during maintenance, isn't an empty list of substations. */
const bacaGardu =
  <Data>(normalisasi: (jawaban: unknown) => Data) =>
  (jawaban: unknown): Data =>
    normalisasi(isPlainObject(jawaban) ? jawabanBerdaftar(jawaban, 'gardu') : jawaban);

/** The server knows by the session whose work it answers for, and in which units. */
export const fokusApi = {
  rekapHariIni: (): Promise<DataRekapHariIni | null> =>
    ambilBilaAda('/api/fokus/rekap-hari-ini', (jawaban) => normalisasiRekap(jawabanBerdaftar(jawaban, 'items')), {
      sertakan: 'inspeksi-gardu-laporan',
    }),

  garduJatuhTempo: (): Promise<DataGarduJatuhTempo | null> =>
    ambilBilaAda('/api/fokus/gardu-jatuh-tempo', bacaGardu(normalisasiGarduJatuhTempo)),

  garduPerluUkur: (): Promise<DataGarduPerluUkur | null> =>
    ambilBilaAda('/api/fokus/gardu-perlu-ukur', bacaGardu(normalisasiGarduPerluUkur)),

  temuanOpen: async (): Promise<BarisTemuanOpen[]> => {
    const params = { status: 'OPEN', objek: 'JARINGAN', light: 'daftar', limit: 500 };
    return normalisasiTemuanOpen(jawabanBerdaftar((await apiClient.get('/api/temuan', { params })).data, 'temuan'));
  },
};

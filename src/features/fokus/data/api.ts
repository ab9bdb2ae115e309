import { apiClient } from '@/shared/api/client';
import { isServersVerdict, objectAnswer } from '@/shared/api/http';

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

/** The server knows by the session whose work it answers for, and in which units. */
export const fokusApi = {
  rekapHariIni: (): Promise<DataRekapHariIni | null> =>
    ambilBilaAda('/api/fokus/rekap-hari-ini', normalisasiRekap, { sertakan: 'inspeksi-gardu-laporan' }),

  garduJatuhTempo: (): Promise<DataGarduJatuhTempo | null> =>
    ambilBilaAda('/api/fokus/gardu-jatuh-tempo', normalisasiGarduJatuhTempo),

  garduPerluUkur: (): Promise<DataGarduPerluUkur | null> =>
    ambilBilaAda('/api/fokus/gardu-perlu-ukur', normalisasiGarduPerluUkur),

  temuanOpen: async (): Promise<BarisTemuanOpen[]> => {
    const params = { status: 'OPEN', objek: 'JARINGAN', light: 'daftar', limit: 500 };
    // An empty answer isn't an empty list, and must not take the place of the phone's copy.
    return normalisasiTemuanOpen(objectAnswer((await apiClient.get('/api/temuan', { params })).data));
  },
};

import { apiClient } from '@/shared/api/client';
import { objectAnswer } from '@/shared/api/http';
import { detailEndpoint } from '@/shared/offline/server-record';

import { bacaRekaman, BELUM_TERBACA, type HasilBaca } from './baca-rekaman';

/**
 * Reads a record from the server as its screen does, with all its lists and with the user's waiting changes laid over it, as
 * every offline copy has them. Fails when the server can't be read, also where the phone has a copy.
 */
export async function bacaDariServer(kind: string, resourceId: string): Promise<unknown> {
  let hasil: HasilBaca<unknown> = BELUM_TERBACA;
  // An empty answer of a gateway on the way would take the place of the offline copy.
  const httpFetch = async () => objectAnswer((await apiClient.get(detailEndpoint(kind, resourceId))).data);
  const { signal } = new AbortController();
  await bacaRekaman({ kind, resourceId, httpFetch, online: true, signal }, (baru) => (hasil = baru));
  if (hasil.source === 'http') return hasil.data;
  const galat: unknown = hasil.httpError ?? hasil.error ?? new Error('Data tidak terbaca dari server.');
  throw galat;
}

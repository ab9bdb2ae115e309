import { apiClient } from '@/shared/api/client';
import { objectAnswer } from '@/shared/api/http';
import { detailEndpoint } from '@/shared/offline/server-record';

import { bacaRekaman, BELUM_TERBACA, type HasilBaca } from './baca-rekaman';

/**
 * Reads a record from the server as its screen does, with all its lists, and keeps it. What the user has changed and the server
 * doesn't have yet isn't in it. Fails when the server can't be read, also where the phone has a copy.
 */
export async function bacaDariServer(kind: string, resourceId: string): Promise<unknown> {
  let hasil: HasilBaca<unknown> = BELUM_TERBACA;
  // An empty answer of a gateway on the way would take the place of the offline copy.
  const httpFetch = async () => objectAnswer((await apiClient.get(detailEndpoint(kind, resourceId))).data);
  const { signal } = new AbortController();
  const permintaan = { kind, resourceId, httpFetch, online: true, signal };
  const rekaman = await bacaRekaman<unknown>(permintaan, (baru) => (hasil = baru));
  if (hasil.source === 'http') return rekaman;
  const galat: unknown = hasil.httpError ?? hasil.error ?? new Error('Data tidak terbaca dari server.');
  throw galat;
}

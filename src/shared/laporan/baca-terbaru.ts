import { isOnline } from '@/shared/network/net';

import { bacaRekaman, BELUM_TERBACA, type HasilBaca } from './baca-rekaman';
import type { BacaanSatu } from './bacaan';

/**
 * Reads a record once, for a caller that wants only the final result: the server's record where it can be had, else the
 * phone's copy. Either has the user's waiting changes laid over it.
 */
export async function bacaTerbaru<Rekaman>(
  { modul, get, barisUtuh }: BacaanSatu<Rekaman>,
  id: string,
  signal = new AbortController().signal,
): Promise<HasilBaca<Rekaman>> {
  let terakhir: HasilBaca<Rekaman> = BELUM_TERBACA;
  const permintaan = { kind: modul, resourceId: id, httpFetch: () => get(id), online: isOnline(), signal, barisUtuh };
  await bacaRekaman(permintaan, (hasil) => (terakhir = hasil));
  return terakhir;
}

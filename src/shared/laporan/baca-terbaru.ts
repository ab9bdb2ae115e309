import { isOnline } from '@/shared/network/net';
import { dalamBatas } from '@/shared/util/batas-waktu';
import { SECOND_MS } from '@/shared/util/durasi';

import { bacaRekaman, BELUM_TERBACA, type HasilBaca } from './baca-rekaman';
import type { BacaanSatu } from './bacaan';

interface PilihanBaca<Rekaman> {
  signal?: AbortSignal;
  /** Is told each result, the copy first. */
  kabarkan?: (hasil: HasilBaca<Rekaman>) => void;
}

async function baca<Rekaman>(
  { modul, get, barisUtuh }: BacaanSatu<Rekaman>,
  id: string,
  { signal = new AbortController().signal, kabarkan }: PilihanBaca<Rekaman>,
): Promise<HasilBaca<Rekaman>> {
  let terakhir: HasilBaca<Rekaman> = BELUM_TERBACA;
  const permintaan = { kind: modul, resourceId: id, httpFetch: () => get(id), online: isOnline(), signal, barisUtuh };
  await bacaRekaman(permintaan, (hasil) => {
    terakhir = hasil;
    kabarkan?.(hasil);
  });
  return terakhir;
}

/**
 * Reads a record once, for a caller that wants only the final result: the server's record where it can be had, else the
 * phone's copy. Either has the user's waiting changes laid over it.
 */
export const bacaTerbaru = <Rekaman>(bacaan: BacaanSatu<Rekaman>, id: string, signal?: AbortSignal) =>
  baca(bacaan, id, { signal });

/** So long a form waits for the server's record while the phone has a copy that will do. */
const SABAR_MS = 5 * SECOND_MS;

/**
 * The same for a form, which nobody can fill in meanwhile. A line that never answers would hold it up for half a minute, so a copy
 * that is `cukup` takes the place of a late answer. A newer version is met when the form's changes are delivered.
 */
export async function bacaUntukForm<Rekaman>(
  bacaan: BacaanSatu<Rekaman>,
  id: string,
  { signal, cukup }: { signal: AbortSignal; cukup: (salinan: HasilBaca<Rekaman>) => Promise<boolean> },
): Promise<HasilBaca<Rekaman>> {
  const diHp: HasilBaca<Rekaman>[] = [];
  const terbaru = baca(bacaan, id, { signal, kabarkan: (hasil) => void diHp.push(hasil) });
  const tepatWaktu = await dalamBatas(terbaru, SABAR_MS);
  if (tepatWaktu) return tepatWaktu;
  // A record that only the outbox has may have no copy.
  const [salinan = BELUM_TERBACA] = diHp;
  return (await cukup(salinan)) ? salinan : terbaru;
}

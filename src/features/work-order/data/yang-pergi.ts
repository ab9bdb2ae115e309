import { temuanApi } from '@/features/temuan/api';
import { isServersVerdict } from '@/shared/api/http';
import { useAuth } from '@/shared/auth/store';
import { bacaTerbaru } from '@/shared/laporan/baca-terbaru';
import type { BacaanSatu } from '@/shared/laporan/bacaan';
import { bacaSalinan } from '@/shared/offline/offline-cache';
import { MINUTE_MS } from '@/shared/util/durasi';
import { elapsed } from '@/shared/util/elapsed';
import { objekAtauKosong, teksAtauNull } from '@/shared/util/nilai';

import { workOrderApi } from '../api';
import { menjawab, pekerjaanTugas, type Pekerjaan } from '../tugas/dijawab';
import type { ItemTugas } from '../tugas/item';
import { STATUS_TAMPIL_DITUGASKAN_KE_SAYA, statusTampilDari, type SumberTugas } from '../tugas/status';
import { KIND_CACHE_WO } from './kunci';

const BACAAN = {
  WO: { modul: KIND_CACHE_WO, get: (id: string) => workOrderApi.detail(id) },
  TEMUAN: { modul: 'temuan', get: temuanApi.get },
} as const satisfies Record<SumberTugas, BacaanSatu<unknown>>;

/** Whether the phone's copy tells why some work isn't in the box. A finding that nobody was given never was there. */
async function sudahJelas(sumber: SumberTugas, id: string): Promise<boolean> {
  const salinan = await bacaSalinan(BACAAN[sumber].modul, id).catch(() => null);
  const status = statusTampilDari(sumber, teksAtauNull(objekAtauKosong(salinan?.data).status));
  return status !== null && !STATUS_TAMPIL_DITUGASKAN_KE_SAYA.includes(status);
}

/** A colleague may hold some work for days, and a deleted finding is never found again. The box is read each minute. */
const TANYA_LAGI_MS = 15 * MINUTE_MS;

/** When the server last told of some work that has left a user's box. */
const terjawab = new Map<string, number>();

/**
 * Reads the work of a user's drafts that has left his task box: it was cancelled, say, or a colleague's report of it was approved.
 * Without a signal the draft would open as if it were still to be done. Never fails.
 */
export async function bacaYangPergi(
  userId: string,
  draf: readonly Pekerjaan[],
  kotak: readonly ItemTugas[],
): Promise<void> {
  const pergi = draf.filter((satu) => !kotak.some((item) => menjawab(satu, pekerjaanTugas(item))));
  const dicari = pergi.flatMap(({ workOrderId, temuanId }) => [
    ...(workOrderId ? [['WO', workOrderId] as const] : []),
    ...(temuanId ? [['TEMUAN', temuanId] as const] : []),
  ]);
  for (const [sumber, id] of dicari) {
    const kunci = `${userId}:${id}`;
    if (elapsed() - (terjawab.get(kunci) ?? -Infinity) < TANYA_LAGI_MS || (await sudahJelas(sumber, id))) continue;
    // Another user who has signed in meanwhile would get the copies.
    if (useAuth.getState().user?.id !== userId) return;
    const { source, error, httpError } = await bacaTerbaru<unknown>(BACAAN[sumber], id);
    if (source === 'http' || isServersVerdict(error ?? httpError, 403, 404)) terjawab.set(kunci, elapsed());
  }
}

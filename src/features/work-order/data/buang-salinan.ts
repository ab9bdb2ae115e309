import { failureText, log } from '@/shared/monitoring/log';
import { pruneCopies } from '@/shared/offline/prune';
import { listKind } from '@/shared/offline/write-cache';

import type { Pekerjaan } from '../tugas/dijawab';
import { rencanaBuangCache, type HasilKotakTugas } from '../tugas/potongan';
import { KIND_CACHE_KOTAK_TUGAS, KIND_CACHE_WO } from './kunci';

/** Deletes the offline copies of work that has left the task box. Those of drafts stay: they tell what has become of their orders. */
export async function buangYangPergi(
  userId: string,
  hasil: HasilKotakTugas,
  draf: readonly Pekerjaan[],
): Promise<void> {
  const { kotak, idWoAktif } = rencanaBuangCache(hasil);
  const idWoDraf = draf.flatMap(({ workOrderId }) => workOrderId ?? []);
  const kinds = [listKind(KIND_CACHE_KOTAK_TUGAS)];
  try {
    await pruneCopies(userId, [
      ...kotak.map(({ awalan, kunciAktif }) => ({ kinds, prefix: awalan, keep: kunciAktif })),
      ...(idWoAktif ? [{ kinds: [KIND_CACHE_WO, listKind(KIND_CACHE_WO)], keep: [...idWoAktif, ...idWoDraf] }] : []),
    ]);
  } catch (galat) {
    log.warn('[work-order] salinan lama gagal dibuang', { err: failureText(galat) });
  }
}

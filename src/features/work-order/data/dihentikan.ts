import type { QueryClient } from '@tanstack/react-query';

import { useAuth } from '@/shared/auth/store';
import { failureText, log } from '@/shared/monitoring/log';
import { ubahSalinan } from '@/shared/offline/offline-cache';

import { kunciItemTugas } from '../tugas/item';
import type { HasilKotakTugas } from '../tugas/potongan';
import { KIND_CACHE_KOTAK_TUGAS, KIND_CACHE_WO, QK_WORK_ORDER } from './kunci';

/**
 * Notes that the server has just ended work orders, since the box may not be read again for long: the signal may go, and the
 * work would be offered once more. Never fails.
 */
export async function catatDihentikan(
  ids: readonly string[],
  status: 'DITOLAK' | 'CANCELLED',
  client: QueryClient,
): Promise<void> {
  const { user } = useAuth.getState();
  if (!user) return;
  const kunci = ids.map((id) => kunciItemTugas({ sumber: 'WO', id }));
  const tugas = { statusAsli: status, statusTampil: 'DITOLAK_BATAL' } as const;
  client.setQueryData<HasilKotakTugas>(
    QK_WORK_ORDER.saya(user.role),
    (kotak) =>
      kotak && {
        ...kotak,
        rows: kotak.rows.map((item) => (kunci.includes(kunciItemTugas(item)) ? { ...item, ...tugas } : item)),
      },
    { updatedAt: client.getQueryState(QK_WORK_ORDER.saya(user.role))?.dataUpdatedAt },
  );
  try {
    await ubahSalinan(Date.now(), [
      ...kunci.map((satu) => [KIND_CACHE_KOTAK_TUGAS, satu, () => tugas] as const),
      ...ids.map((id) => [KIND_CACHE_WO, id, () => ({ status })] as const),
    ]);
  } catch (galat) {
    log.warn('[work-order] salinan gagal mengikuti penolakan', { err: failureText(galat) });
  }
}

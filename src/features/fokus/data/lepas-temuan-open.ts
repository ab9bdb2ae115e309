import type { QueryClient } from '@tanstack/react-query';

import { daftarDari } from '@/shared/util/nilai';

import type { BarisTemuanOpen } from './rekaman-temuan-open';
import { ubahDiHp } from './ubah-di-hp';

export const NAMA_TEMUAN_OPEN = 'temuan-open';

/** Takes a finding off the list of open ones, now that the server has a report on it. It would be offered once more. */
export function lepasTemuanOpen(temuanId: string, client: QueryClient): Promise<void> {
  return ubahDiHp<BarisTemuanOpen[]>(client, {
    nama: NAMA_TEMUAN_OPEN,
    data: (rows) => rows.filter(({ id }) => id !== temuanId),
    salinan: ({ at, rows }) => ({ at, rows: daftarDari(rows, (baris) => (baris.id === temuanId ? null : baris)) }),
  });
}

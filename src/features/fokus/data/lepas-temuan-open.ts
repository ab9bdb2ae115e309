import type { QueryClient } from '@tanstack/react-query';

import { daftarDari } from '@/shared/util/nilai';

import { NAMA_TEMUAN_OPEN } from './kunci';
import type { BarisTemuanOpen } from './rekaman-temuan-open';
import { ubahDiHp } from './ubah-di-hp';

/** Takes a finding off the list of open ones, now that the server has a report on it. It would be offered once more. */
export function lepasTemuanOpen(temuanId: string, client: QueryClient): Promise<void> {
  const ini = ({ id }: { id?: unknown }) => id === temuanId;
  return ubahDiHp<BarisTemuanOpen[]>(client, {
    nama: NAMA_TEMUAN_OPEN,
    // Most reports are on findings that were given to somebody, and aren't among these.
    data: (rows) => (rows.some(ini) ? rows.filter((baris) => !ini(baris)) : rows),
    salinan({ at, rows }) {
      const semua = daftarDari(rows, (baris) => baris);
      return semua.some(ini) ? { at, rows: semua.filter((baris) => !ini(baris)) } : null;
    },
  });
}

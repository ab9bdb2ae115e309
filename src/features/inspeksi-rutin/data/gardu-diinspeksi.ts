import { getDb } from '@/shared/db/sqlite';
import { SETTLED } from '@/shared/offline/row';
import { listKind } from '@/shared/offline/write-cache';
import { useBacaanOutbox, type BacaanHp } from '@/shared/sync/use-bacaan-hp';
import { todayWita } from '@/shared/util/wita';

import type { Tier } from '../rekaman';

/** Of thousands of copies, the database picks those of a day. One with a waiting correction or cancellation may not count any more. */
const DIINSPEKSI = `
  SELECT json_extract(data, '$.tier') || ' ' || json_extract(data, '$.asetGarduId') AS gardu
  FROM offline_downloads AS copy
  WHERE kind = ? AND user_id = ? AND substr(json_extract(data, '$.tanggalInspeksi'), 1, 10) = ?
    AND json_extract(data, '$.status') = 'AKTIF'
    AND NOT EXISTS (
      SELECT 1 FROM mutation_queue AS change
      WHERE change.resource_id = copy.resource_id AND change.type <> 'inspeksi_gardu.simpan' AND change.status NOT IN ${SETTLED})`;

const BACAAN: BacaanHp<string[]> = {
  nama: 'gardu-diinspeksi',
  async baca(userId) {
    const nilai = [listKind('inspeksi_gardu'), userId, todayWita()];
    return (await getDb().all<{ gardu: string }>(DIINSPEKSI, nilai)).map(({ gardu }) => gardu);
  },
};

/** Whether this phone has an inspection of a substation from today. It is a report of its own: no patrol lists it. */
export const useSudahDiinspeksi = (tier: Tier, garduId: string): boolean =>
  useBacaanOutbox(BACAAN)?.includes(`${tier} ${garduId}`) ?? false;

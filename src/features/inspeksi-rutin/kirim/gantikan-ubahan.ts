import type { Statements } from '@/platform/database/types';
import { writeContent } from '@/shared/mutation-queue/queue/isi-baru';
import { getPatrolRows } from '@/shared/mutation-queue/queue/patroli';
import { removeMutations } from '@/shared/mutation-queue/queue/rekaman';
import { GIVEN_UP } from '@/shared/mutation-queue/row';
import { parseJson } from '@/shared/util/json';
import { objekAtauKosong } from '@/shared/util/nilai';

import type { IsiUbahSesi } from '../aturan/tujuan-terencana';

/**
 * Takes the fields of a new edit of a session out of its refused ones, whose retry would undo it. One without any other field
 * goes. Returns whether there was anything to take.
 */
export async function gantikanUbahan(
  tx: Statements,
  { userId, sesiId, isi }: { userId: string; sesiId: string; isi: IsiUbahSesi },
): Promise<boolean> {
  let digantikan = false;
  for (const { id, type, status, isi: teks } of await getPatrolRows(userId, [sesiId], tx)) {
    if (type !== 'inspeksi_rutin.ubah' || !GIVEN_UP.includes(status)) continue;
    const lama = Object.entries(objekAtauKosong(parseJson(teks ?? '')));
    const sisa = lama.filter(([kolom]) => !(kolom in isi));
    if (sisa.length === lama.length) continue;
    digantikan = true;
    if (sisa.every(([kolom]) => ['inspeksiId', 'alasan'].includes(kolom))) await removeMutations(tx, [id]);
    else await writeContent(tx, id, { payload: JSON.stringify(Object.fromEntries(sisa)) });
  }
  return digantikan;
}

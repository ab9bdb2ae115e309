import { apiClient } from '@/shared/api/client';
import { isServersVerdict, UNKNOWN_ANSWER } from '@/shared/api/http';
import type { ChangeRules, Ruling } from '@/shared/mutation-queue/change-rules';
import { getMutationsOfRecord } from '@/shared/mutation-queue/queue/baca';
import { ACCEPTED, createsRecord, type MutationQueueRow } from '@/shared/mutation-queue/row';
import { idOfAnswer } from '@/shared/offline/merge-pending';
import { detailEndpoint } from '@/shared/offline/server-record';
import { parseJson } from '@/shared/util/json';
import { daftarDari, objekAtauKosong } from '@/shared/util/nilai';

/** A record whose create was accepted a moment ago may not be readable yet. */
const baruDibuat = async ({ resource_type, resource_id }: MutationQueueRow) =>
  (await getMutationsOfRecord(resource_type, resource_id)).some(
    ({ type, status }) => createsRecord(type) && status === ACCEPTED,
  );

/** Reads the record of a refused change, which tells what becomes of that. While it can't be read, the change asks again later. */
export async function menurutRekaman(
  row: MutationQueueRow,
  putuskan: (rekaman: unknown) => Ruling | Promise<Ruling>,
): Promise<Ruling> {
  try {
    const { data } = await apiClient.get(detailEndpoint(row.resource_type, row.resource_id));
    if (!idOfAnswer(data)) throw new Error(UNKNOWN_ANSWER);
    return await putuskan(data);
  } catch (failure) {
    const isHidden = isServersVerdict(failure, 403, 404) && !(await baruDibuat(row));
    return isHidden ? { decision: 'none' } : { decision: 'unread', failure };
  }
}

/** Whether a record is cancelled, with its open findings if this change takes them along. */
export function sudahBatal({ payload }: MutationQueueRow, kepala: unknown, temuan: unknown): boolean {
  const { batalkanTemuan } = objekAtauKosong(parseJson(payload));
  const terbuka = daftarDari(temuan, (satu) => (satu.status === 'OPEN' ? satu : null));
  return objekAtauKosong(kepala).status === 'DIBATALKAN' && !(batalkanTemuan && terbuka.length > 0);
}

/**
 * The rules of a cancellation whose record stands under this name in the server's answer. The server refuses it once somebody else
 * has cancelled the record. Then its author has what he wanted.
 */
export const aturanBatal = (nama: string): ChangeRules => ({
  judge: (row) =>
    menurutRekaman(row, (rekaman) => {
      const { [nama]: kepala, temuan } = objekAtauKosong(rekaman);
      return { decision: sudahBatal(row, kepala, temuan) ? 'done' : 'none' };
    }),
});

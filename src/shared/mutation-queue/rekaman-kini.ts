import { apiClient } from '@/shared/api/client';
import { isServersVerdict, UNKNOWN_ANSWER } from '@/shared/api/http';
import { idOfAnswer, unwrapSnapshot } from '@/shared/offline/merge-pending';
import { photoHash, photosOfRecord } from '@/shared/offline/record-photos';
import { detailEndpoint } from '@/shared/offline/server-record';
import { isPlainObject, parseJson, type PlainObject } from '@/shared/util/json';
import { objekAtauKosong, sebagaiTeks } from '@/shared/util/nilai';
import { toInstant } from '@/shared/util/wita';
import { gabungIsian } from '@/shared/versi/gabung-isian';
import { EVIDENCE, isChildList, only } from '@/shared/versi/medan';
import { isDaftarBaris, isianDariRekaman, untukKirim } from '@/shared/versi/rincian';

import { rulesOf, type Completion } from './change-rules';
import { outboxFollowers } from './followers';
import { mergeEditPayload } from './gabung-edit';
import { fieldsOf, seenBy, wholePayload, withFields } from './isian';
import { getMutationsOfRecord } from './queue/baca';
import { NO_REST } from './queue/isi-baru';
import { createsRecord, isEditType, type MutationQueueRow } from './row';

/** Completes a change from the record as the server has it now. Null for a change that needs nothing of it. */
type Pelengkap = ((rekaman: PlainObject) => PlainObject | Promise<PlainObject>) | null;

const versi = (isian: PlainObject | null) => toInstant(sebagaiTeks(isian?.updatedAt)).getTime();

/**
 * The server may take the lists of rows that an edit names for all that the report has. So those that its author has left alone are
 * the server's. His own are laid over the server's too: their form may have shown rows of an earlier edit that never arrived.
 */
function pelengkapRincian(row: MutationQueueRow, payload: PlainObject, seen: PlainObject): Pelengkap {
  const { type, rest, optimistic_snapshot } = row;
  const isian = fieldsOf(type, payload);
  const isUtuh = rest !== null && rest !== NO_REST;
  if (!Object.keys(isian).some(isDaftarBaris) || (isUtuh && !(EVIDENCE in isian))) return null;
  return async (rekaman) => {
    // An edit of another version is a conflict, and is completed once that is settled.
    if (payload.updatedAt && versi(unwrapSnapshot(rekaman)) !== versi(payload)) return payload;
    const now = isianDariRekaman(rekaman);
    const ownPhotos = (await outboxFollowers()?.photosOfAuthor(row)) ?? [];
    const snapshot = parseJson(optimistic_snapshot ?? 'null');
    const { joined } = gabungIsian({ seen, mine: only(isian, Object.keys(seen)), now, ownPhotos, snapshot });
    const lain = Object.keys(now).filter((nama) => isChildList(nama) && !(nama in seen));
    const diServer = lain.map((nama) => [nama, untukKirim(nama)(now[nama])] as const);
    const adaDaftar = Object.keys(isian).some(isChildList);
    return withFields(type, payload, { ...isian, ...(adaDaftar && Object.fromEntries(diServer)), ...joined });
  };
}

/** The lists of rows that an edit lacks are those of its record's create as long as the server doesn't show the record. */
async function menurutCreate(row: MutationQueueRow): Promise<MutationQueueRow> {
  const payload = objekAtauKosong(parseJson(row.payload));
  if (!isEditType(row.type) || !isPlainObject(payload.children)) return row;
  const semua = await getMutationsOfRecord(row.resource_type, row.resource_id);
  const create = semua.find(({ type }) => createsRecord(type));
  const semula = only(objekAtauKosong(parseJson(create?.payload ?? 'null')), ['items', 'material', 'eviden']);
  return { ...row, payload: JSON.stringify({ ...payload, children: { ...semula, ...payload.children } }) };
}

/** An edit deletes photos by their addresses. Its author couldn't know that of a photo whose answer was lost. */
async function pelengkapHapus(mutationId: string) {
  const dihapus = (await outboxFollowers()?.toBeDeleted(mutationId)) ?? [];
  if (dihapus.length === 0) return null;
  return (rekaman: PlainObject, payload: PlainObject) => {
    const urls = photosOfRecord(rekaman).map(({ url }) => url);
    return dihapus.reduce((hasil, { medan, hash }) => {
      const alamat = urls.filter((url) => photoHash(url) === hash);
      return alamat.length > 0 ? objekAtauKosong(mergeEditPayload(hasil, { changes: { [medan]: alamat } })) : hasil;
    }, payload);
  };
}

async function pelengkapEdit(row: MutationQueueRow, payload: PlainObject, seen: PlainObject): Promise<Pelengkap> {
  const rincian = pelengkapRincian(row, payload, seen);
  const hapus = await pelengkapHapus(row.id);
  if (!hapus) return rincian;
  return async (rekaman) => hapus(rekaman, rincian ? await rincian(rekaman) : payload);
}

/** An edit is completed in one way for all reports, unless its feature says more. */
async function completionOf(row: MutationQueueRow): Promise<Completion | null> {
  const seen = seenBy(row);
  if (!seen) return null;
  const payload = objekAtauKosong(parseJson(row.payload));
  const { completion } = await rulesOf(row.type);
  const special = completion?.({ type: row.type, resourceId: row.resource_id, payload, seen });
  if (special || !isEditType(row.type)) return special ?? null;
  const complete = await pelengkapEdit(row, payload, seen);
  return complete && { complete };
}

/**
 * The change as it is sent now. Since its author saw the record, others may have added photos or corrected an inspection, and a
 * list or a form from that time would undo it. Rejects when the record can't be read.
 */
export async function menurutRekamanKini(stored: MutationQueueRow): Promise<MutationQueueRow> {
  const row = isEditType(stored.type) ? { ...stored, payload: JSON.stringify(wholePayload(stored)) } : stored;
  const completion = await completionOf(row);
  if (!completion) return row;
  const { record: { kind, id } = { kind: row.resource_type, id: row.resource_id }, complete, goesWithout } = completion;
  try {
    const rekaman = objekAtauKosong((await apiClient.get(detailEndpoint(kind, id))).data);
    if (idOfAnswer(rekaman) !== id) throw new Error(UNKNOWN_ANSWER);
    return { ...row, payload: JSON.stringify(await complete(rekaman)) };
  } catch (failure) {
    // The server's answer to the change itself will tell why it doesn't show the record.
    if (isServersVerdict(failure, 403, 404)) return menurutCreate(row);
    if (goesWithout?.(failure)) return row;
    throw failure;
  }
}

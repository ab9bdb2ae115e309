import { isPlainObject, parseJson, type PlainObject } from '@/shared/util/json';
import { daftarDari, objekAtauKosong } from '@/shared/util/nilai';
import { putuskanBentrok } from '@/shared/versi/bentrok';
import { EVIDENCE, isDeletion, isChildList, only, ROWS, ROWS_PREFIX } from '@/shared/versi/medan';

import { isEditType, type MutationQueueRow } from './row';

/** Where a change has its fields, and the lists beside them. */
interface Place {
  fields: string;
  lists: readonly string[];
}

const EDIT: Place = { fields: 'changes', lists: ['items'] };

const splitRows = (lists: unknown): PlainObject =>
  Object.fromEntries(Object.entries(objekAtauKosong(lists)).map(([name, rows]) => [ROWS_PREFIX + name, rows]));

const joinRows = (fields: PlainObject): PlainObject =>
  Object.fromEntries(Object.entries(fields).map(([name, rows]) => [name.slice(ROWS_PREFIX.length), rows]));

export const OUTAGE = 'gangguan.ubah';
const OUTAGE_PLACE: Place = { fields: 'perubahan', lists: ['evidenUrls', 'tindakLanjutUrls'] };

const placeOf = (type: string) => (type === OUTAGE ? OUTAGE_PLACE : EDIT);

export const CORRECTION = 'inspeksi_gardu.koreksi';
/** The parts of an inspection's correction, each with what makes no sense without it. */
const CORRECTED: Readonly<Record<string, readonly string[]>> = {
  tanggalInspeksi: [],
  asetGarduId: [],
  catatan: [],
  komponen: ['items', 'fotoRefs', 'diambilAt'],
};

/** Whether a change sets fields of a record that others may set too. */
export const setsFields = (type: string) => isEditType(type) || type === CORRECTION || type === OUTAGE;

const without = (fields: PlainObject, names: readonly string[]): PlainObject =>
  Object.fromEntries(Object.entries(fields).filter(([name]) => !names.includes(name)));

/** All fields that the payload of such a change sets. */
export function fieldsOf(type: string, payload: PlainObject): PlainObject {
  if (type === CORRECTION) return only(payload, Object.keys(CORRECTED));
  const { fields, lists } = placeOf(type);
  return { ...objekAtauKosong(payload[fields]), ...only(payload, lists), ...splitRows(payload[ROWS]) };
}

/** The same payload with these fields in the place of its own. */
export function withFields(type: string, payload: PlainObject, fields: PlainObject): PlainObject {
  if (type === CORRECTION) {
    const gone = Object.entries(CORRECTED).filter(([name]) => !(name in fields));
    return without(
      payload,
      gone.flatMap(([name, dependent]) => [name, ...dependent]),
    );
  }
  const { fields: name, lists } = placeOf(type);
  const rows = Object.keys(fields).filter(isChildList);
  return {
    ...without(payload, [...lists, ROWS]),
    [name]: without(fields, [...lists, ...rows]),
    ...only(fields, lists),
    ...(rows.length > 0 && { [ROWS]: joinRows(only(fields, rows)) }),
  };
}

export type Change = Pick<MutationQueueRow, 'type' | 'payload' | 'seen'>;

/** The fields that the author of a change has seen and changed. Null for a row from before these were noted. */
export function seenBy({ seen }: Pick<Change, 'seen'>): PlainObject | null {
  const noted = parseJson(seen ?? 'null');
  if (!isPlainObject(noted)) return null;
  // An earlier version of the app has noted all lists of rows together.
  return { ...without(noted, [ROWS]), ...splitRows(noted[ROWS]) };
}

/** Of the fields that a change names, those that its author has changed. Where that isn't known, all of them. */
export function changedBy(change: Change): PlainObject {
  const fields = fieldsOf(change.type, objekAtauKosong(parseJson(change.payload)));
  // It sends nothing else, and notes only the photos that were seen.
  if (change.type === OUTAGE) return fields;
  const seen = seenBy(change);
  if (!seen) return fields;
  const mine = only(fields, [...Object.keys(seen), ...Object.keys(fields).filter(isDeletion)]);
  // An earlier version of the app has also sent, and noted, the lists of rows that its author had left alone.
  const lists = only(mine, Object.keys(mine).filter(isChildList));
  const touched = daftarDari(lists[EVIDENCE], (row) => row).length > 0 ? [EVIDENCE] : [];
  const { changes } = putuskanBentrok({ seen, mine: lists, theirs: seen, touched });
  return { ...without(mine, Object.keys(lists)), ...changes };
}

/** The payload of an edit as it is sent: also with what its form held besides, as long as that can't be old. */
export function wholePayload(edit: Change & Pick<MutationQueueRow, 'rest'>): PlainObject {
  const payload = objekAtauKosong(parseJson(edit.payload));
  const rest = parseJson(edit.rest ?? 'null');
  const fields = isPlainObject(rest) ? { ...rest, ...fieldsOf(edit.type, payload) } : changedBy(edit);
  return withFields(edit.type, payload, fields);
}

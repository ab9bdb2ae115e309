import { isPlainObject, parseJson, type PlainObject } from '@/shared/util/json';
import { objekAtauKosong } from '@/shared/util/nilai';

import { isEditType, type MutationQueueRow } from './row';

/** Where a change has its fields, and the lists beside them. Each list counts as one field: it goes whole or not at all. */
interface Place {
  fields: string;
  lists: readonly string[];
}

const EDIT: Place = { fields: 'changes', lists: ['children', 'items'] };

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

/** Such a field names photos to delete, and an edit has it only when its author has taken some out. */
export const isDeletion = (name: string) => name.endsWith('Hapus');

/**
 * The fields that count as changed by an edit's author even if they look the same: photos to delete, and the rows of evidence,
 * in which new photos have their places.
 */
export const alwaysChanged = (names: readonly string[]) =>
  names.filter((name) => name === 'children' || isDeletion(name));

/** Whether a change sets fields of a record that others may set too. */
export const setsFields = (type: string) => isEditType(type) || type === CORRECTION || type === OUTAGE;

export const only = (fields: PlainObject, names: readonly string[]): PlainObject =>
  Object.fromEntries(Object.entries(fields).filter(([name]) => names.includes(name)));

const without = (fields: PlainObject, names: readonly string[]): PlainObject =>
  Object.fromEntries(Object.entries(fields).filter(([name]) => !names.includes(name)));

/** All fields that the payload of such a change sets. */
export function fieldsOf(type: string, payload: PlainObject): PlainObject {
  if (type === CORRECTION) return only(payload, Object.keys(CORRECTED));
  const { fields, lists } = placeOf(type);
  return { ...objekAtauKosong(payload[fields]), ...only(payload, lists) };
}

/** The same payload with these fields in the place of its own. */
export function withFields(type: string, payload: PlainObject, fields: PlainObject): PlainObject {
  if (type === CORRECTION) {
    const gone = Object.entries(CORRECTED).filter(([name]) => !(name in fields));
    return without(
      payload,
      gone.flatMap(([name, followers]) => [name, ...followers]),
    );
  }
  const { fields: name, lists } = placeOf(type);
  return { ...without(payload, lists), [name]: without(fields, lists), ...only(fields, lists) };
}

export type Change = Pick<MutationQueueRow, 'type' | 'payload' | 'seen'>;

/** The fields that the author of a change has seen and changed. Null for a row from before these were noted. */
export function seenBy({ seen }: Pick<Change, 'seen'>): PlainObject | null {
  const noted = parseJson(seen ?? 'null');
  return isPlainObject(noted) ? noted : null;
}

/** Of the fields that a change sends, those that its author has changed. Where that isn't known, all of them. */
export function changedBy(change: Change): PlainObject {
  const fields = fieldsOf(change.type, objekAtauKosong(parseJson(change.payload)));
  // It sends nothing else, and notes only the photos that were seen.
  if (change.type === OUTAGE) return fields;
  const seen = seenBy(change);
  return seen ? only(fields, [...Object.keys(seen), ...Object.keys(fields).filter(isDeletion)]) : fields;
}

import { rapikanPemilik } from '@/shared/master/material';
import { isPhoneFile, photoHash } from '@/shared/offline/record-photos';
import { isPlainObject, type PlainObject } from '@/shared/util/json';
import { angkaLonggar } from '@/shared/util/nilai';
import { hariWita, ISO_DATE_PATTERN } from '@/shared/util/wita';

/** Some fields of a record, three times under the same names. A missing one counts as empty. */
export interface TigaVersi {
  /** What the author saw. Null if nobody has noted it: then all that he and the server have differently is a clash. */
  seen: PlainObject | null;
  /** What he wants to save. Only the fields that are named here are compared. */
  mine: PlainObject;
  /** What the server has now. */
  theirs: PlainObject;
  /** Names of fields that belong together, such as a point's two numbers. They go, or clash, as one. */
  groups?: readonly (readonly string[])[];
  /** Fields that he has changed even if they look the same, because new photos have their places in them. */
  touched?: readonly string[];
  /** What earlier changes of the same author have set since he saw the record. That is no change of others. */
  own?: PlainObject;
  /** The hashes of his photos that may have arrived since. */
  ownPhotos?: readonly string[];
}

export interface Putusan {
  /** All that the author has changed. Laid over the server's record, it leaves what others have changed elsewhere. */
  changes: PlainObject;
  /** Those of these fields that others have changed too, to another value. Without any, `changes` may be sent. */
  clashes: string[];
}

/**
 * Names that the server or the phone gives to the rows of a list. They say nothing about what somebody entered. A material is
 * linked to the master list by its own names, also when an older report is only opened and saved.
 */
const ROW_NAMES: readonly string[] = [
  ...['id', 'tempClientId', 'laporanId', 'laporan_id', 'temuan_id', 'urutan', 'nomor'],
  ...['materialId', 'material_id'],
];

/** A material without an owner gets the usual one in the same way. */
const memberOf = (row: PlainObject, name: string) => (name === 'pemilik' ? rapikanPemilik(row[name]) : row[name]);

const isEmpty = (value: unknown): boolean =>
  value === null || value === undefined || (Array.isArray(value) ? value.length === 0 : value === '');

/** A pasted text may hold U+0000 here, and never at the server: `shared/api/http.ts` leaves it out. */
const told = (text: string) => photoHash(text) ?? text.replaceAll('\0', '').trim();

function sameText(a: string, b: string): boolean {
  // The server may tell a day as the instant at which it begins.
  if (ISO_DATE_PATTERN.test(a) !== ISO_DATE_PATTERN.test(b)) return hariWita(a) === hariWita(b) && hariWita(a) !== '';
  return told(a) === told(b);
}

/** The decimals that only a computed figure or a sensor has. The server may store fewer, but never less than two. */
const FINE = /\.\d{7,}$/;
const KEPT = [2, 3, 4, 5, 6, 7, 8];

function sameNumber(a: number | null, b: number | null): boolean {
  if (a === b || a === null || b === null) return a === b;
  const [fine, rounded] = FINE.test(String(a)) ? [a, b] : [b, a];
  return FINE.test(String(fine)) && KEPT.some((decimals) => Number(fine.toFixed(decimals)) === rounded);
}

/** Whether two values of a field say the same, however the server and the phone write them. */
export function same(a: unknown, b: unknown): boolean {
  if (isEmpty(a) || isEmpty(b)) return isEmpty(a) && isEmpty(b);
  if (typeof a === 'number' || typeof b === 'number') return sameNumber(angkaLonggar(a), angkaLonggar(b));
  if (typeof a === 'string' && typeof b === 'string') return sameText(a, b);
  if (Array.isArray(a) && Array.isArray(b)) return a.length === b.length && a.every((one, at) => same(one, b[at]));
  if (isPlainObject(a) && isPlainObject(b)) {
    return Object.keys({ ...a, ...b }).every(
      (name) => ROW_NAMES.includes(name) || same(memberOf(a, name), memberOf(b, name)),
    );
  }
  return a === b;
}

/**
 * Of a value, only the members that the first of these models has: the server's rows hold more than a form's. Photos that are
 * still on the phone are left out, and those in `arrived`.
 */
function comparable(value: unknown, models: readonly unknown[], arrived: readonly string[]): unknown {
  if (Array.isArray(value)) {
    const lists = models.map((model) => (Array.isArray(model) ? model.filter(isPlainObject) : []));
    const rows = lists.find(({ length }) => length > 0);
    const row: unknown = rows && Object.assign({}, ...rows);
    return value
      .filter((one) => typeof one !== 'string' || !(isPhoneFile(one) || arrived.includes(photoHash(one) ?? '')))
      .map((one) => comparable(one, [row], arrived));
  }
  if (!isPlainObject(value)) return value;
  const objects = models.filter(isPlainObject);
  return Object.fromEntries(
    Object.keys(objects[0] ?? value).map((name) => [
      name,
      comparable(
        value[name],
        objects.map((model) => model[name]),
        arrived,
      ),
    ]),
  );
}

/**
 * Decides what becomes of somebody's changes when the record may have changed since he read it. A whole form that goes
 * straight to the server, such as that of a plan or a line, takes `gabungDenganKini`.
 */
export function putuskanBentrok(versi: TigaVersi): Putusan {
  const { seen, mine, theirs, groups = [], touched = [], own = {}, ownPhotos = [] } = versi;
  const seenText = JSON.stringify(seen);
  const arrived = ownPhotos.filter((hash) => !seenText.includes(hash));
  const differs = (name: string, a: PlainObject, b: PlainObject) => {
    const models = [mine[name], seen?.[name]];
    return !same(comparable(a[name], models, arrived), comparable(b[name], models, arrived));
  };
  const isChangedByAuthor = (name: string) => touched.includes(name) || differs(name, mine, seen ?? theirs);
  const isChangedByOthers = (name: string) =>
    !seen || (differs(name, theirs, seen) && !(name in own && !differs(name, theirs, own)));

  const putusan: Putusan = { changes: {}, clashes: [] };
  const single = Object.keys(mine).filter((name) => !groups.flat().includes(name));
  for (const group of [...groups, ...single.map((name) => [name])]) {
    const fields = group.filter((name) => name in mine);
    if (!fields.some(isChangedByAuthor)) continue;
    for (const name of fields) putusan.changes[name] = mine[name];
    const isSettled = fields.every((name) => !differs(name, mine, theirs));
    if (!isSettled && fields.some(isChangedByOthers)) putusan.clashes.push(...fields);
  }
  return putusan;
}

/**
 * What the author of a change is told that was given up because of a clash: he may have changed the same himself, on another phone.
 * The rows are named where only rows clash. The list of what hasn't arrived has two lines for it.
 */
export const pesanBentrok = (baris: readonly string[] = []): string =>
  `Sudah diubah orang lain atau Anda di HP lain${baris.length > 0 ? `: ${[...new Set(baris)].join(', ')}` : ''}. ` +
  'Coba ulang hanya bila yang ini benar.';

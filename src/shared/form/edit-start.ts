import { isPlainObject, parseJson, type PlainObject } from '@/shared/util/json';

import {
  allPhotos,
  hasPhotos,
  isNewPhoto,
  mapPhotos,
  storedIdentity,
  type FormPhoto,
  type StoredPhoto,
} from './photos';

// An interrupted edit goes on only while its record opens with the same values. An untouched record opens otherwise too: its
// photos have other addresses with and without a signal, and its rows get their ids from the server.

export interface EditStart {
  /** Is the same for the same record. */
  text: string;
  /** What this opening calls its photos and rows, in their order. */
  keys: string[];
}

/** What a form says of its values when not all of them are its record's. */
export interface EditShape<Values> {
  /** The values by which two openings are compared: only somebody's change makes them differ. */
  compared?: (this: void, values: Values) => object;
  /** The values that come back with an interrupted edit. The others are read anew. */
  kept?: (this: void, values: Values) => object;
  /**
   * The values tell what their author had seen of the record, and a save lays only his changes over it. So the edit also comes back
   * when somebody has changed the record since.
   */
  isJoined?: true;
}

/** Work that ends with the app, such as the reading of a photo's stamp. */
const isRunning = (value: unknown) => isPlainObject(value) && value.state === 'running';

/** What is stored of an edit. */
export const lasting = <Values>(values: Values, { kept }: EditShape<Values> = {}): Partial<Values> =>
  Object.fromEntries(
    Object.entries(kept ? kept(values) : (values as object)).filter(([, value]) => !isRunning(value)),
  ) as Partial<Values>;

const UUID = /[\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12}/g;

const isStored = (value: unknown): value is StoredPhoto => isPlainObject(value) && value.stage === 'stored';

export function startOf<Values>(values: Values, { compared }: EditShape<Values> = {}): EditStart {
  const keys: string[] = [];
  const text = JSON.stringify(compared ? compared(values) : values, (_, value: unknown) => {
    // Some records have an empty list where others have none.
    if (isRunning(value) || (Array.isArray(value) && value.length === 0)) return undefined;
    if (isStored(value)) {
      keys.push(value.key);
      return storedIdentity(value);
    }
    if (!isPlainObject(value) || typeof value.key !== 'string') return value;
    // Edits that an earlier version of the app has kept name a row's id beside its key.
    const { key, id, ...row } = value;
    keys.push(key, typeof id === 'string' ? id : key);
    return row;
  });
  return { text: text.replace(UUID, (id) => (keys.includes(id) ? `#${keys.indexOf(id)}` : id)), keys };
}

export interface InterruptedEdit<Values> {
  values: Partial<Values>;
  /** Its `EditStart.text`. */
  start: string;
  /** Those of its start. An earlier version of the app kept none. */
  keys?: readonly string[];
}

/** A save takes away the spaces around a text. */
const isSame = (one: unknown, other: unknown): boolean => {
  const trimmed = (value: unknown) =>
    JSON.stringify(value, (_, text: unknown) => (typeof text === 'string' ? text.trim() : text));
  return trimmed(one) === trimmed(other);
};

const isErased = (value: unknown): boolean => isSame(value ?? '', '') || isSame(value, {});

/**
 * Whether the record, which opens with `now`, has all that an interrupted edit has changed. It has when the app ended before it
 * got the server's answer. That values are gone alone proves nothing: without a signal some records open with less.
 */
export function hasArrived<Values>(
  { start, values }: InterruptedEdit<Values>,
  now: Values,
  shape?: EditShape<Values>,
): boolean {
  const [seen, mine, theirs] = [start, startOf({ ...now, ...values }, shape).text, startOf(now, shape).text].map(
    (text) => (parseJson(text) ?? {}) as PlainObject,
  ) as [PlainObject, PlainObject, PlainObject];
  const changed = Object.keys({ ...seen, ...mine }).filter((name) => !isSame(mine[name], seen[name]));
  if (changed.length > 0 && changed.every((name) => isErased(mine[name]))) return false;
  return changed.every((name) => isSame(mine[name], theirs[name]));
}

/** An edit that began with the same start as this one, with its photos and rows as they are called `now`. */
export function continued<Values>(
  { values, keys = [] }: Pick<InterruptedEdit<Values>, 'values' | 'keys'>,
  start: EditStart,
  now: Values,
): Partial<Values> {
  const renamed = new Map(keys.map((key, at) => [key, start.keys[at]!]));
  const edit = JSON.parse(JSON.stringify(values).replace(UUID, (id) => renamed.get(id) ?? id)) as Partial<Values>;
  if (!hasPhotos(edit)) return edit;
  const stored = new Map(allPhotos(now).map((photo) => [photo.key, photo]));
  const asNow = (photo: FormPhoto): FormPhoto => {
    // The key of a photo from the upload queue is no UUID, and hasn't been renamed yet.
    const current = stored.get(renamed.get(photo.key) ?? photo.key);
    if (isNewPhoto(photo) || !current || isNewPhoto(current)) return photo;
    // A copy may lack the server's address, by which a save tells that the photo stays.
    return photo.url ? { ...current, url: current.url ?? photo.url } : current;
  };
  return { ...edit, photos: mapPhotos(edit.photos, asNow) };
}

/** What a form holds beside its author's texts. `dimuat` is what it remembers of its record. */
const NOT_WRITTEN = ['photos', 'dimuat'];

/** The texts of several words that an edit has and its start hasn't. Single words are mostly choices. */
export function newSentences(values: unknown, start: string): string[] {
  if (typeof values === 'string') {
    return /\S\s+\S/.test(values) && !start.includes(JSON.stringify(values)) ? [values.trim()] : [];
  }
  // A notice of work, such as the reading of a photo's stamp, has a state.
  if (typeof values !== 'object' || values === null || 'state' in values) return [];
  return Object.entries(values).flatMap(([name, value]) =>
    NOT_WRITTEN.includes(name) ? [] : newSentences(value, start),
  );
}

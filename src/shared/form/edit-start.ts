import { isPlainObject, type PlainObject } from '@/shared/util/json';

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

/** Today's date, and the evidence with which a balancing was opened. */
const OF_THE_OPENING = ['hariIni', 'evidenAwal'];

/** Work that ends with the app, such as the reading of a photo's stamp. */
const isRunning = (value: unknown) => isPlainObject(value) && value.state === 'running';

/** What an edit keeps. The result of a patrol that it corrects is read anew: its finding may have been taken up since. */
export const lasting = <Values>(values: Values): Partial<Values> =>
  Object.fromEntries(
    Object.entries(values as object).filter(
      ([name, value]) => ![...OF_THE_OPENING, 'sasaran'].includes(name) && !isRunning(value),
    ),
  ) as Partial<Values>;

const UUID = /[\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12}/g;

const isStored = (value: unknown): value is StoredPhoto => isPlainObject(value) && value.stage === 'stored';

export function startOf(values: unknown): EditStart {
  const keys: string[] = [];
  const text = JSON.stringify(values, (name, value: unknown) => {
    if (OF_THE_OPENING.includes(name) || isRunning(value)) return undefined;
    // What the form knows of its record changes when that is delivered. The values tell what others have changed.
    if (name === 'dimuat' && isPlainObject(value)) return { ditolak: value.ditolak };
    // Of a patrol's result, only which photos it has and whether they can be taken out.
    if (name === 'sasaran' && isPlainObject(value)) return { eviden: value.eviden, ukur: value.ukur };
    // An old report's directions have no ids, and get new ones at each opening.
    if (name === 'jurusan' && Array.isArray(value))
      return value.map((satu: PlainObject) => ({ key: satu.id, ...satu }));
    // Some records have an empty list where others have none.
    if (Array.isArray(value) && value.length === 0) return undefined;
    if (isStored(value)) {
      keys.push(value.key);
      return storedIdentity(value);
    }
    if (!isPlainObject(value) || typeof value.key !== 'string') return value;
    // A row that has an id beside its key is known by either.
    const { key, id, ...row } = value;
    keys.push(key, typeof id === 'string' ? id : key);
    return row;
  });
  return { text: text.replace(UUID, (id) => (keys.includes(id) ? `#${keys.indexOf(id)}` : id)), keys };
}

export interface InterruptedEdit<Values> {
  values: Partial<Values>;
  /** Those of its start. An earlier version of the app kept none. */
  keys?: readonly string[];
}

/** An edit that began with the same start as this one, with its photos and rows as they are called `now`. */
export function continued<Values>(
  { values, keys = [] }: InterruptedEdit<Values>,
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

import { photoIdentity } from '@/shared/offline/record-photos';
import { isPlainObject } from '@/shared/util/json';

import { allPhotos, hasPhotos, mapPhotos, type StoredPhoto } from './photos';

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

/** Without the notice of work that ends with the app, such as the reading of a photo's stamp. */
export const lasting = <Values>(values: Values): Partial<Values> =>
  Object.fromEntries(
    Object.entries(values as object).filter(
      ([name, value]) => !OF_THE_OPENING.includes(name) && !(isPlainObject(value) && value.state === 'running'),
    ),
  ) as Partial<Values>;

const UUID = /[\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12}/g;

const isStored = (value: unknown): value is StoredPhoto => isPlainObject(value) && value.stage === 'stored';

export function startOf(values: unknown): EditStart {
  const keys: string[] = [];
  const text = JSON.stringify(lasting(values), (name, value: unknown) => {
    // Whether an outage's photos can be taken out needs a signal.
    if (name === 'bisaLepas') return undefined;
    if (isStored(value)) {
      keys.push(value.key);
      return value.hash ?? photoIdentity(value.url ?? value.uri);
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
  // The key of a photo from the upload queue is no UUID, and hasn't been renamed yet.
  return {
    ...edit,
    photos: mapPhotos(edit.photos, (photo) => stored.get(renamed.get(photo.key) ?? photo.key) ?? photo),
  };
}

import * as v from 'valibot';

import { isPlainObject, type PlainObject } from '@/shared/util/json';

import type { DraftKey } from './draft-id';
import {
  hasPhotos,
  isNewPhoto,
  mapPhotos,
  newPhoto,
  photosAt,
  type FormPhoto,
  type NewPhoto,
  type Photos,
} from './photos';

/** A form as a draft that isn't stored yet. */
export interface DraftContent {
  module: DraftKey;
  title: string;
  /** The form's own fields. */
  data: PlainObject;
}

/** How one module's form is written into a draft, and read from one. */
export interface DraftShape<Values> {
  title(values: Values): string;
  /** Makes the draft's data. The photos in `values` already point at the draft's own copies. */
  toDraft(values: Values): PlainObject;
  /**
   * For a record without a receipt, as of a form that goes straight to the server and notes each send among its values. The answer
   * tells whether it has arrived, when the app ended during the save: then nobody is offered it again, and its user is told. A text
   * says that in its own words. `id` is the record's.
   */
  hasArrived?(this: void, data: PlainObject, id?: string): Promise<boolean | string>;
  /** Reads the values back. The frame then removes the photos whose files are gone. */
  fromDraft(data: PlainObject): Partial<Values>;
}

/** "S12 · 2024-05-01", or "Draft 2024-05-01" while the form names no place. */
export const draftTitle = (name: string, day: string): string =>
  name.trim() ? `${name.trim()} · ${day}` : `Draft ${day}`;

/** Returns the fields of a draft that fit their schema. The others keep the form's initial values. */
export function draftFields<Fields extends v.ObjectEntries>(
  fields: Fields,
  data: PlainObject,
): { [Name in keyof Fields]?: v.InferOutput<Fields[Name]> } {
  const fitting = Object.entries(fields).flatMap(([name, schema]) => {
    const { success, output } = v.safeParse(schema, data[name]);
    return success && output !== undefined ? [[name, output]] : [];
  });
  return Object.fromEntries(fitting) as Partial<Record<keyof Fields, never>>;
}

/** How a draft keeps one value of a form. */
interface KeptValue<Values, Value> {
  /** The draft's fields for it. */
  write(this: void, value: Value, values: Values): PlainObject;
  /** Is also given what the entries above this one have read. Undefined leaves the form's first value. */
  read(this: void, data: PlainObject, above: Partial<Values>): Value | undefined;
}

type DraftEntry<Values, Value> = v.GenericSchema<unknown, Value> | KeptValue<Values, Value> | 'left out';

/**
 * What a draft keeps of a form. Each value has an entry: its schema, when the draft has it under the same name, or else how it is
 * written and read. The compiler asks for a missing entry, so a draft forgets nothing that isn't named 'left out'.
 */
export type DraftTable<Values> = {
  readonly [Name in keyof Values]-?: DraftEntry<Values, Values[Name]>;
};

/** For a value that has another name in the draft. One that doesn't fit the schema isn't read. */
export const keptAs = <Value>(name: string, schema: v.GenericSchema<unknown, Value>) => ({
  write: (value: Value): PlainObject => ({ [name]: value }),
  read: (data: PlainObject): Value | undefined => draftFields({ [name]: schema }, data)[name],
});

/** The shape of a draft that lists and the work queue read too, by the names of its fields. */
export function draftOf<Values extends object>(
  title: (values: Values) => string,
  table: DraftTable<Values>,
): DraftShape<Values> {
  const entries = Object.entries(table) as [keyof Values & string, DraftEntry<Values, unknown>][];
  const kept = entries.flatMap(([name, entry]) =>
    entry === 'left out' ? [] : { name, ...('write' in entry ? entry : keptAs(name, entry)) },
  );
  return {
    title,
    toDraft: (values) =>
      Object.assign({}, ...kept.map(({ name, write }) => write(values[name], values))) as PlainObject,
    fromDraft(data) {
      const values: Partial<Values> = {};
      for (const { name, read } of kept) {
        const value = read(data, values);
        if (value !== undefined) values[name] = value as Values[typeof name];
      }
      return values;
    },
  };
}

const kindOf = (value: unknown) => (Array.isArray(value) ? 'list' : value === null ? 'null' : typeof value);

/** Takes what was stored wherever it is of the initial value's kind. An earlier version of the app may have written it. */
function fitting(initial: unknown, stored: unknown): unknown {
  if (initial === null || initial === undefined) return stored;
  if (kindOf(initial) !== kindOf(stored)) return initial;
  if (!isPlainObject(initial) || !isPlainObject(stored)) return stored;
  const known = Object.entries(initial).map(([name, value]) => [name, fitting(value, stored[name])]);
  return { ...stored, ...Object.fromEntries(known) };
}

interface WholeValues<Values> {
  title: (values: Values) => string;
  /** The values without those that belong to the moment, such as a reading that runs. */
  lasting: (values: Values) => Partial<Values>;
  hasArrived?: (values: Values) => Promise<boolean | string>;
}

/** The shape of a draft that only its own form reads: the values as they are, with each photo's stamp and time. */
export const wholeDraft = <Values extends object>(
  initial: Values,
  { title, lasting, hasArrived }: WholeValues<Values>,
): DraftShape<Values> => ({
  title,
  hasArrived: hasArrived && ((data) => hasArrived({ ...initial, ...data })),
  toDraft: (values) => ({
    ...lasting(values),
    // The rest of a photo lies in files that go with the form.
    ...(hasPhotos(values) && {
      photos: mapPhotos(values.photos, (photo) => ({ ...photo, utuh: undefined, exif: undefined })),
    }),
  }),
  fromDraft: (data) =>
    Object.fromEntries(
      Object.entries(data).flatMap(([name, stored]) =>
        name in initial ? [[name, fitting(initial[name as keyof Values], stored)]] : [],
      ),
    ) as Partial<Values>,
});

const optionalNumber = v.fallback(v.optional(v.number()), undefined);
const draftPhotoSchema = v.object({
  uri: v.pipe(v.string(), v.nonEmpty()),
  width: v.fallback(v.number(), 0),
  height: v.fallback(v.number(), 0),
  latitude: optionalNumber,
  longitude: optionalNumber,
  accuracy: optionalNumber,
  source: v.fallback(v.picklist(['camera', 'gallery']), 'camera'),
});
export type DraftPhoto = v.InferOutput<typeof draftPhotoSchema>;

export function photosToDraft(photos: readonly FormPhoto[]): DraftPhoto[] {
  return photos.filter(isNewPhoto).map((photo) => v.parse(draftPhotoSchema, photo));
}

/** For photos that the draft holds by place, each place under a name of its own. `slots` have one photo or null. */
export const photosKeptAs = (names: Readonly<Record<string, string>>, { slots = false } = {}) => ({
  write: (photos: Photos): PlainObject =>
    Object.fromEntries(
      Object.entries(names).map(([place, name]) => {
        const stored = photosToDraft(photosAt({ photos }, place));
        return [name, slots ? (stored[0] ?? null) : stored];
      }),
    ),
  read: (data: PlainObject): Photos =>
    Object.fromEntries(Object.entries(names).map(([place, name]) => [place, photosFromDraft(data[name])])),
});

/**
 * Reads one photo or a list of them. They were stamped before the draft was saved, and are never stamped again. It doesn't know when
 * they were taken, so they count as old.
 */
export function photosFromDraft(stored: unknown): NewPhoto[] {
  return [stored].flat().flatMap((one) => {
    const { success, output } = v.safeParse(draftPhotoSchema, one);
    return success ? [newPhoto({ ...output, stampedAt: 0 }, { stamp: false })] : [];
  });
}

import * as v from 'valibot';

import { isPlainObject, type PlainObject } from '@/shared/util/json';

import type { DraftKey } from './draft-id';
import { hasPhotos, isNewPhoto, mapPhotos, newPhoto, type FormPhoto, type NewPhoto } from './photos';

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
  source: v.fallback(v.picklist(['camera', 'gallery']), 'camera'),
});
export type DraftPhoto = v.InferOutput<typeof draftPhotoSchema>;

export function photosToDraft(photos: readonly FormPhoto[]): DraftPhoto[] {
  return photos.filter(isNewPhoto).map((photo) => v.parse(draftPhotoSchema, photo));
}

/** Reads one photo or a list of them. They were stamped before the draft was saved, and are never stamped again. */
export function photosFromDraft(stored: unknown): NewPhoto[] {
  return [stored].flat().flatMap((one) => {
    const { success, output } = v.safeParse(draftPhotoSchema, one);
    return success ? [newPhoto(output, { stamp: false })] : [];
  });
}

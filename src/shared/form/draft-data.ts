import * as v from 'valibot';

import type { PlainObject } from '@/shared/util/json';

import type { DraftModuleKey } from './draft-id';
import { isNewPhoto, newPhoto, type FormPhoto, type NewPhoto } from './photos';

/** A form as a draft that isn't stored yet. */
export interface DraftContent {
  module: DraftModuleKey;
  title: string;
  /** The form's own fields. */
  data: PlainObject;
}

/** How one module's form is written into a draft, and read from one. */
export interface DraftShape<Values> {
  title(values: Values): string;
  /** Makes the draft's data. The photos in `values` already point at the draft's own copies. */
  toDraft(values: Values): PlainObject;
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

import { v7 as uuidv7 } from 'uuid';

import type { PickedPhoto } from '@/shared/foto/picked-photo';
import { photoIdentity } from '@/shared/offline/record-photos';
import { MINUTE_MS } from '@/shared/util/durasi';
import { isPlainObject } from '@/shared/util/json';
import { untilState } from '@/shared/util/until-state';

import type { Form } from './form';

/**
 * A photo that was taken or picked in this form. 'waiting' is a camera photo before its stamp; 'unstamped' one whose
 * stamp failed.
 */
export interface NewPhoto extends PickedPhoto {
  /** Stays the same when the address changes, or the photo moves in its list. */
  key: string;
  stage: 'waiting' | 'ready' | 'unstamped';
  /** Epoch milliseconds. */
  stampedAt: number;
  /** The photo's name in the warning that its stamp has failed. */
  label?: string;
}

/** A photo that the edited record has already. It is shown, and never stamped or sent again. */
export interface StoredPhoto {
  key: string;
  stage: 'stored';
  uri: string;
  /** The photo's place in its group on the server. */
  index: number;
  /** The address in the record, which a save sends back for a kept photo. It may differ from `uri`. */
  url?: string;
  /** Tells which photo it is while its address is that of a file on this phone. */
  hash?: string | null;
  /** Stands on the photo's tile instead of "TERSIMPAN", such as "ANTRE" for one that is still on its way. */
  badge?: string;
}

export type FormPhoto = NewPhoto | StoredPhoto;

/** A form's photos by their place, such as "sebelum". A slot is a list with one photo. */
export type Photos = Readonly<Record<string, readonly FormPhoto[]>>;

/** All photos of a form stand in this one map, so that stamps, draft and save find them without knowing the form. */
export interface WithPhotos {
  photos: Photos;
}

const NONE: readonly FormPhoto[] = [];

export const photosAt = ({ photos }: WithPhotos, place: string): readonly FormPhoto[] => photos[place] ?? NONE;

export const isNewPhoto = (photo: FormPhoto): photo is NewPhoto => photo.stage !== 'stored';

/** By what a stored photo is known, whether it is shown from this phone or from the server. */
export const storedIdentity = ({ hash, url, uri }: StoredPhoto): string => hash ?? photoIdentity(url ?? uri);

/** The photo in a slot, unless it is a stored one. */
export const newPhotoAt = (values: WithPhotos, place: string): NewPhoto | undefined =>
  photosAt(values, place).find(isNewPhoto);

/** A camera photo waits for its stamp, unless `stamp` is false. */
export function newPhoto(picked: PickedPhoto, { stamp = true } = {}): NewPhoto {
  const stage = stamp && picked.source === 'camera' ? 'waiting' : 'ready';
  return { stampedAt: Date.now(), ...picked, key: uuidv7(), stage };
}

/** For so long, whoever isn't content with a photo takes it once more. */
const RETAKEN_MS = 2 * MINUTE_MS;

/** Whether a photo may show what is gone by now, such as a tree that was cut since. One from the gallery can be picked again. */
export const mayBeTheLast = ({ source, stampedAt }: NewPhoto): boolean =>
  source === 'camera' && Date.now() - stampedAt > RETAKEN_MS;

export const storedPhoto = (uri: string, index: number): StoredPhoto => ({
  key: uuidv7(),
  stage: 'stored',
  uri,
  index,
});

/** The patch that changes the photos of one place. */
export function changePhotos(place: string, change: (photos: readonly FormPhoto[]) => readonly FormPhoto[]) {
  return (values: WithPhotos): WithPhotos => ({
    photos: { ...values.photos, [place]: change(photosAt(values, place)) },
  });
}

/** Changes every photo; null takes one out. Lists in which nothing changed keep their identity. */
export function mapPhotos(photos: Photos, change: (photo: FormPhoto) => FormPhoto | null): Photos {
  const places = Object.entries(photos).map(([place, list]) => {
    const changed = list.map(change);
    return [place, changed.every((photo, at) => photo === list[at]) ? list : changed.filter((photo) => photo !== null)];
  });
  return Object.fromEntries(places) as Photos;
}

export const hasPhotos = (values: unknown): values is WithPhotos =>
  isPlainObject(values) && isPlainObject(values.photos);

/** Returns the photos of all places. A form without photos gives an empty list. */
export const allPhotos = (values: unknown): FormPhoto[] =>
  hasPhotos(values) ? Object.values(values.photos).flat() : [];

export const waitsForStamp = (values: unknown): boolean => allPhotos(values).some(({ stage }) => stage === 'waiting');

/** Resolves when every camera photo has its stamp, or is known to stay without. */
export const untilStamped = <Values>(form: Form<Values>): Promise<void> =>
  untilState(form, ({ values }) => !waitsForStamp(values));

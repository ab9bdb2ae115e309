// What the phones of the mixes do alike: they take photos, and tell the test what they save.
import { createHash } from 'node:crypto';

import { files } from '@/platform/files';
import { isNewPhoto, type FormPhoto } from '@/shared/form/photos';
import { sha256File } from '@/shared/foto-queue/hash';
import { isLocalUri } from '@/shared/foto-queue/validasi';

import type { SaveNews } from './told';
import { choosePicture, chooseValue, hasFewPictures, photoList } from './values';
import { life, random, tell } from './world';

let number = life.number * 1000;
/** A number that no other life of this phone gives. */
export const nextNumber = () => ++number;

const chooser = { seed: life.seed, random, unique: nextNumber };
/** With an odd seed each picture is its own. */
const pictureSeed = life.ownPictures ? 1 : life.seed;
/** The number in the next text, or the next amount. */
export const nextValue = () => chooseValue(chooser);

/** Each photo is a file of its own, also where its picture has been taken before. */
export async function takePhoto(): Promise<string> {
  const picture = choosePicture({ ...chooser, seed: pictureSeed });
  const uri = `${files.cache}${hasFewPictures(pictureSeed) ? nextNumber() : picture}.jpg`;
  await files.writeText(uri, `foto ${picture}`);
  return uri;
}

const ownHashes = new Set<string>();
/** Whether a picture was taken with this phone, in any of its lives. */
export function isOwnPhoto(hash: string): boolean {
  if (ownHashes.size === 0) {
    for (let one = 0; one < (life.number + 1) * 1000; one++)
      ownHashes.add(createHash('sha256').update(`foto ${one}`).digest('hex'));
  }
  return ownHashes.has(hash);
}

export async function takePhotos(counts: readonly number[]): Promise<string[]> {
  const photos: string[] = [];
  for (let count = random.pick(counts); count > 0; count--) photos.push(await takePhoto());
  return photos;
}

export const hashOf = (uri: string) =>
  isLocalUri(uri) ? sha256File(uri) : Promise.resolve(uri.split('/foto/')[1]!.split('/')[0]!);

export const hashesOf = async (uris: readonly string[]) => photoList(pictureSeed, await Promise.all(uris.map(hashOf)));

/** A form may show a stored photo from another address than its record names. */
const addressOf = (photo: FormPhoto) => (isNewPhoto(photo) ? photo.uri : (photo.url ?? photo.uri));

export const hashOfPhoto = (photo: FormPhoto) => hashOf(addressOf(photo));
export const hashesOfPhotos = (photos: readonly FormPhoto[]) => hashesOf(photos.map(addressOf));

/** Tells what is about to be saved, and what the officer hears of it. */
export async function save<Content>(
  saves: ReadonlyMap<string, Content | null>,
  run: () => Promise<unknown>,
): Promise<void> {
  const tellNews = (news: SaveNews<Content>) => tell(news);
  for (const [id, saving] of saves) tellNews({ id, saving });
  try {
    await run();
  } catch (failure) {
    for (const id of saves.keys()) tellNews({ id, failed: true });
    throw failure;
  }
  for (const [id, saved] of saves) tellNews({ id, saved });
}

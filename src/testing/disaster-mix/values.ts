// The texts, amounts and pictures of the mixes. With an odd seed each is its own, which tells what has arrived. With an even one people
// choose from few: they type the same text again, and pick the same picture for two places.
import type { Random } from '../../../server/demo/random';

const FEW = [1, 2, 3] as const;

export const hasFewValues = (seed: number): boolean => seed % 2 === 0;
/** Every second of those seeds has few pictures too. */
export const hasFewPictures = (seed: number): boolean => seed % 4 === 0;

interface Chooser<Value> {
  seed: number;
  random: Random;
  /** Gives a value that nothing else has. */
  unique: () => Value;
}

/** The number in the next text, or the next amount. */
export const chooseValue = ({ seed, random, unique }: Chooser<number>): number =>
  hasFewValues(seed) ? random.pick(FEW) : unique();

/** The number of the next picture. */
export const choosePicture = <Name>({ seed, random, unique }: Chooser<Name>): Name | number =>
  hasFewPictures(seed) ? random.pick(FEW) : unique();

/** The same for tests that name their pictures. */
export const chooseName = ({ seed, random }: Omit<Chooser<string>, 'unique'>, unique: string): string =>
  hasFewPictures(seed) ? random.pick(['a', 'b', 'c']) : unique;

/** Photos by their names or hashes, sorted. A list that holds a picture twice may be shown with it once. */
export const photoList = (seed: number, photos: readonly string[]): string[] =>
  (hasFewPictures(seed) ? [...new Set(photos)] : [...photos]).sort();

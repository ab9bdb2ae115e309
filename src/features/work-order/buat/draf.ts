import { wholeDraft, type DraftShape } from '@/shared/form/draft-data';

/** A half-filled work order. `judul` tells what it is for, since another one must not begin with it. */
export const drafWo = <Isian extends object>(
  kosong: Isian,
  judul: string,
  hasArrived?: (isian: Isian) => Promise<string | false>,
): DraftShape<Isian> => wholeDraft(kosong, { title: () => judul, lasting: (isian) => isian, hasArrived });

/** What a form has sent last. */
export interface Kiriman<Payload> {
  payload: Payload;
  /** From `isiKirim`. */
  isi: string;
  /** The day of that in WITA, or of the first try that got no answer. */
  hari: string;
}

/** The entries of a form, by which it is known to stand as it was sent. A photo's address changes with each opening. */
export const isiKirim = (isian: object): string =>
  JSON.stringify({ ...isian, belumPasti: undefined, terkirim: undefined, photos: undefined });

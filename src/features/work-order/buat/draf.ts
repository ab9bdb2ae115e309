import { wholeDraft, type DraftShape } from '@/shared/form/draft-data';

/** A half-filled work order. `judul` tells what it is for, since another one must not begin with it. */
export const drafWo = <Isian extends object>(
  kosong: Isian,
  judul: string,
  hasArrived?: (isian: Isian) => Promise<boolean>,
): DraftShape<Isian> => wholeDraft(kosong, { title: () => judul, lasting: (isian) => isian, hasArrived });

import { samaDangkal } from '@/shared/util/pembanding';

/** Whether both lists hold the same rows in the same order, whoever read them. */
export const samaBaris = (a: readonly object[], b: readonly object[]) =>
  a.length === b.length && a.every((row, index) => samaDangkal(row, b[index]!));

import type { PlainObject } from '@/shared/util/json';

/** The lists of a report's rows stand together in a payload. Here each is a field of its own, such as "children.items". */
export const ROWS = 'children';
export const ROWS_PREFIX = `${ROWS}.`;

/** New photos have their places in these rows. */
export const EVIDENCE = `${ROWS_PREFIX}eviden`;

/** Whether a field of an edit is one of these lists. `isDaftarBaris` also knows the lists of rows that stand among the other fields. */
export const isChildList = (name: string) => name.startsWith(ROWS_PREFIX);

/** Such a field names photos to delete, and an edit has it only when its author has taken some out. */
export const isDeletion = (name: string) => name.endsWith('Hapus');

/**
 * The fields that count as changed by an edit's author even if they look the same: photos to delete, and the rows of evidence,
 * in which new photos have their places.
 */
export const alwaysChanged = (names: readonly string[]) =>
  names.filter((name) => name === EVIDENCE || isDeletion(name));

export const only = (fields: PlainObject, names: readonly string[]): PlainObject =>
  Object.fromEntries(Object.entries(fields).filter(([name]) => names.includes(name)));

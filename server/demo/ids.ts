import { createHash } from 'node:crypto';

/** A UUID that is the same at every start, so that what a phone remembers still fits after a restart. */
export function fixedId(...names: string[]): string {
  const hex = createHash('sha256').update(names.join('|')).digest('hex');
  return `${hex.slice(0, 8)}-${hex.slice(8, 12)}-8${hex.slice(13, 16)}-8${hex.slice(17, 20)}-${hex.slice(20, 32)}`;
}

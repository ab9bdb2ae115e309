import type { Files } from './types';

/** Refuses what lies elsewhere: an address may be built from a name that came from outside. */
export function checkAddress(uri: string, { documents, cache }: Pick<Files, 'documents' | 'cache'>): void {
  const plain = decodeURIComponent(uri);
  const isOurs = plain.startsWith(documents) || plain.startsWith(cache);
  if (!isOurs || plain.split('/').includes('..')) throw new Error(`Not one of the app's own files: ${uri}`);
}

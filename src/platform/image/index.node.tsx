import { createElement } from 'react';

import { files } from '../files/index.node';
import { createFaults } from '../test-faults';
import type { ImageProps, PrefetchOptions } from './types';

/** Matched against "clear". */
export const imageFaults = createFaults();

export function Image({ uri, ...props }: ImageProps) {
  return createElement('Image', { source: { uri }, ...props });
}

const FOLDER = `${files.cache}gambar/`;
const fileOf = (address: string) => `${FOLDER}${Buffer.from(address).toString('hex')}`;

export async function prefetchImage(address: string, { headers }: PrefetchOptions = {}): Promise<void> {
  const status = await files.download(address, fileOf(address), { headers });
  if (status !== 200) throw new Error('The image was not fetched.');
}

export const cachedImage = async (address: string): Promise<string | null> =>
  (await files.info(fileOf(address))) && fileOf(address);

export async function clearImageCaches(): Promise<void> {
  await imageFaults.check('clear');
  await files.remove(FOLDER);
}

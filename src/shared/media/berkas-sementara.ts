import { files } from '@/platform/files';

let terakhir = 0;

/** An address in the cache that carries the time. Two that are asked for in one millisecond still differ. */
export function alamatSementara(awalan: string, ekstensi: string): string {
  terakhir = Math.max(terakhir + 1, Date.now());
  return `${files.cache}${awalan}${terakhir}.${ekstensi}`;
}

/** Removes temporary files and never rejects: the system empties the cache of what stays behind. */
export async function buangSementara(...alamat: string[]): Promise<void> {
  await Promise.allSettled(alamat.map(async (uri) => files.remove(uri)));
}

import { files } from '@/platform/files';

let terakhir = 0;

/** Names a new file in the cache after the current time. Two calls in the same millisecond get different names. */
export function alamatSementara(awalan: string, ekstensi: string): string {
  terakhir = Math.max(terakhir + 1, Date.now());
  return `${files.cache}${awalan}${terakhir}.${ekstensi}`;
}

/** Removes temporary files and never rejects: the system empties the cache of what stays behind. */
export async function buangSementara(...alamat: string[]): Promise<void> {
  await Promise.allSettled(alamat.map(async (uri) => files.remove(uri)));
}

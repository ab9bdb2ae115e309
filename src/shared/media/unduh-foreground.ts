import { files } from '@/platform/files';

import { bukanGambar } from './berkas-foto';

const BATAS_UNDUH_MS = 60_000;

export interface OpsiUnduh {
  headers?: Readonly<Record<string, string>>;
  signal?: AbortSignal;
}

/**
 * Downloads a photo while the user waits, and returns its file. `tujuan` names that file by the media type of
 * the answer, which `files.download` doesn't tell. Rejects, and leaves no file, unless the answer is a picture.
 */
export async function unduhForeground(
  url: string,
  tujuan: (jenisMedia?: string) => string,
  { headers, signal }: OpsiUnduh = {},
): Promise<string> {
  const kendali = new AbortController();
  const batal = () => kendali.abort();
  const batas = setTimeout(batal, BATAS_UNDUH_MS);
  signal?.addEventListener('abort', batal);
  if (signal?.aborted) batal();
  try {
    const jawaban = await fetch(url, { headers, signal: kendali.signal, credentials: 'omit' });
    if (jawaban.status !== 200) throw new Error(`status ${jawaban.status}`);
    const jenisMedia = jawaban.headers.get('content-type') ?? undefined;
    if (bukanGambar(jenisMedia)) throw new Error(`bukan gambar: ${jenisMedia}`);
    const berkas = tujuan(jenisMedia);
    await files.writeBytes(berkas, new Uint8Array(await jawaban.arrayBuffer()));
    return berkas;
  } catch (failure) {
    throw kendali.signal.aborted ? new Error('unduhan dibatalkan') : failure;
  } finally {
    clearTimeout(batas);
    signal?.removeEventListener('abort', batal);
  }
}

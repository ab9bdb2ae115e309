import { files } from '@/platform/files';
import { fetchFile } from '@/platform/request';
import { SECOND_MS } from '@/shared/util/durasi';

import { bukanGambar } from './berkas-foto';

/** So long a download may stand still. On a weak signal a photo takes minutes, and arrives all the same. */
const BATAS_DIAM_MS = 60 * SECOND_MS;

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
  let batas = setTimeout(batal, BATAS_DIAM_MS);
  const onProgress = () => {
    clearTimeout(batas);
    batas = setTimeout(batal, BATAS_DIAM_MS);
  };
  signal?.addEventListener('abort', batal);
  if (signal?.aborted) batal();
  try {
    const jawaban = await fetchFile({ address: url, headers, signal: kendali.signal, onProgress });
    if (jawaban.status !== 200) throw new Error(`status ${jawaban.status}`);
    if (bukanGambar(jawaban.mediaType)) throw new Error(`bukan gambar: ${jawaban.mediaType}`);
    const berkas = tujuan(jawaban.mediaType ?? undefined);
    await files.writeBytes(berkas, jawaban.bytes);
    return berkas;
  } catch (failure) {
    if (!kendali.signal.aborted) throw failure;
    throw new Error(signal?.aborted ? 'unduhan dibatalkan' : 'server berhenti mengirim');
  } finally {
    clearTimeout(batas);
    signal?.removeEventListener('abort', batal);
  }
}

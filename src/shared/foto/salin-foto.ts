import { files } from '@/platform/files';
import { headerSesi } from '@/shared/auth/header-sesi';
import { resolveOfflineFoto } from '@/shared/foto-queue/kunci-slot';
import { alamatWeb } from '@/shared/media/berkas-foto';
import { diFolderFoto } from '@/shared/media/folder-foto';
import { unduhForeground, type OpsiUnduh } from '@/shared/media/unduh-foreground';

import { useOfflineFotoIndex } from './offline-index-store';

/**
 * Makes a file of a photo, wherever it is: on the phone, in the upload queue while offline, or on a server. `tujuan`
 * names the file by the photo's source and media type, and the caller removes it. Only the app's own servers get
 * headers: the given ones, or else the session's.
 */
export async function salinFoto(
  url: string,
  tujuan: (sumber: string, jenisMedia?: string) => string,
  { headers, signal }: OpsiUnduh = {},
): Promise<string> {
  const sumber = resolveOfflineFoto(useOfflineFotoIndex.getState().entries, url) ?? url;
  if (alamatWeb(sumber)) {
    return unduhForeground(sumber, (jenisMedia) => tujuan(sumber, jenisMedia), {
      headers: await headerSesi(sumber, headers),
      signal,
    });
  }
  if (!diFolderFoto(sumber)) throw new Error('alamat ini bukan foto.');
  const berkas = tujuan(sumber);
  await files.copy(sumber, berkas);
  return berkas;
}

import { files } from '@/platform/files';
import { sharing } from '@/platform/sharing';
import type { HeaderHttp } from '@/shared/auth/header-sesi';
import { ekstensiDari } from '@/shared/media/berkas-foto';
import { alamatSementara, buangSementara } from '@/shared/media/berkas-sementara';

import { salinFoto } from './salin-foto';

const AWALAN = 'share-';

/** Hands one photo to the system's share sheet. */
export async function bagikanFoto(url: string, headers?: HeaderHttp): Promise<void> {
  // The other app may read its file after the sheet has returned, so each share clears away the one before.
  const sisa = (await files.list(files.cache)).filter((nama) => nama.startsWith(AWALAN));
  await buangSementara(...sisa.map((nama) => files.cache + nama));
  const berkas = await salinFoto(url, (sumber) => alamatSementara(AWALAN, ekstensiDari(sumber)), { headers });
  await sharing.share({ files: [berkas] });
}

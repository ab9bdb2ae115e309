import { files } from '@/platform/files';
import { sharing } from '@/platform/sharing';
import type { HeaderHttp } from '@/shared/auth/header-sesi';
import { ekstensiDari } from '@/shared/media/berkas-foto';
import { alamatSementara, buangSementara } from '@/shared/media/berkas-sementara';

import { salinFoto } from './salin-foto';

const AWALAN = 'share-';

interface OpsiBagikan {
  headers?: HeaderHttp;
  /** Asked once the photo is there. On a weak signal the user may be filling in a form by then, and the share sheet would cover that. */
  masihDitunggu: () => boolean;
}

/** Hands one photo to the system's share sheet. */
export async function bagikanFoto(url: string, { headers, masihDitunggu }: OpsiBagikan): Promise<void> {
  // The other app may read its file after the sheet has returned, so each share clears away the one before.
  const sisa = (await files.list(files.cache)).filter((nama) => nama.startsWith(AWALAN));
  await buangSementara(...sisa.map((nama) => files.cache + nama));
  const berkas = await salinFoto(url, (sumber) => alamatSementara(AWALAN, ekstensiDari(sumber)), { headers });
  if (masihDitunggu()) await sharing.share({ files: [berkas] });
}

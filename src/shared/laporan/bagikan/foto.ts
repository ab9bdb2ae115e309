import { env } from '@/config/env';
import { files } from '@/platform/files';
import { headerSesi } from '@/shared/auth/header-sesi';
import { alamatWeb, ekstensiFoto } from '@/shared/media/berkas-foto';
import { buangSementara } from '@/shared/media/berkas-sementara';
import { jadikanJpeg } from '@/shared/media/normalisasi-foto';
import { unduhForeground } from '@/shared/media/unduh-foreground';
import { failureText, log } from '@/shared/monitoring/log';

import { MAKS_FOTO_BAGIKAN, type FotoBagikan } from './bahan';

const LEBAR_FOTO_BAGIKAN = 1600;
const UNDUHAN_SEKALIGUS = 3;
const FOLDER = `${files.cache}bagikan-wa/`;

/**
 * Returns a photo's download address. Ours come from the photo host at the width that WhatsApp keeps; others are
 * unchanged.
 */
export function urlFotoBagikan(url: string, { apiUrl, cdnUrl }: Pick<typeof env, 'apiUrl' | 'cdnUrl'>): string {
  const api = apiUrl.replace(/\/+$/, '');
  const cdn = cdnUrl.replace(/\/+$/, '');
  let alamat = url.trim();
  if (alamat.startsWith('/')) alamat = cdn + alamat;
  else if (alamat.startsWith(`${api}/foto/`)) alamat = cdn + alamat.slice(api.length);
  if (!alamat.startsWith(`${cdn}/`) && !alamat.startsWith(`${api}/`)) return alamat;

  const [, path, query = '', fragmen = ''] = /^([^?#]*)(?:\?([^#]*))?(#.*)?$/s.exec(alamat)!;
  const lainnya = query.split('&').filter((bagian) => bagian && !bagian.startsWith('w='));
  return `${path}?${[`w=${LEBAR_FOTO_BAGIKAN}`, ...lainnya].join('&')}${fragmen}`;
}

/** Removes the files of the share before. They can't go sooner: the other app reads them after the share has returned. */
export const bersihkanSisaBagikan = (): Promise<void> => buangSementara(FOLDER);

/** WhatsApp takes a WebP for a sticker. One that can't be converted is shared as it is. */
async function sebagaiJpeg(webp: string, tujuan: string): Promise<string> {
  try {
    await files.move(await jadikanJpeg(webp), tujuan);
  } catch (failure) {
    log.warn('[bagikan-wa] ubah ke JPEG gagal', { error: failureText(failure) });
    return webp;
  }
  await buangSementara(webp);
  return tujuan;
}

async function siapkanSatu(url: string, dasar: string, signal?: AbortSignal): Promise<string> {
  const alamat = urlFotoBagikan(url, env);
  if (!alamatWeb(alamat)) throw new Error('bukan URL http');
  const tujuan = (jenisMedia?: string) => `${dasar}.${ekstensiFoto(alamat, jenisMedia)}`;
  const berkas = await unduhForeground(alamat, tujuan, { headers: await headerSesi(alamat), signal });
  return berkas.endsWith('.webp') ? sebagaiJpeg(berkas, `${dasar}.jpg`) : berkas;
}

interface OpsiSiapkan {
  /** Each preparation has its own, so that cancelling one never touches the next. */
  batal?: AbortSignal;
  onProgres?: (selesai: number, total: number) => void;
}

export interface FotoDisiapkan {
  /** In the order of the photos, without those that failed. Empty after a cancel, which leaves no file. */
  berkas: string[];
  gagal: number;
  dibatalkan: boolean;
}

/** Downloads a message's photos into the cache. A photo that fails is counted, not thrown. */
export async function siapkanFotoBagikan(
  semua: readonly FotoBagikan[],
  { batal, onProgres }: OpsiSiapkan = {},
): Promise<FotoDisiapkan> {
  const foto = semua.slice(0, MAKS_FOTO_BAGIKAN);
  const cap = Date.now().toString(36);
  const hasil: (string | undefined)[] = [];
  const antrean = foto.entries();
  let selesai = 0;
  let gagal = 0;

  // The workers take from one iterator, so each photo goes to exactly one of them.
  const bekerja = async () => {
    for (const [index, { url }] of antrean) {
      if (batal?.aborted) return;
      try {
        hasil[index] = await siapkanSatu(url, `${FOLDER}${cap}-${String(index + 1).padStart(2, '0')}`, batal);
      } catch (failure) {
        if (batal?.aborted) return;
        gagal += 1;
        log.warn('[bagikan-wa] foto gagal disiapkan', { index, error: failureText(failure) });
      }
      selesai += 1;
      if (!batal?.aborted) onProgres?.(selesai, foto.length);
    }
  };
  if (foto.length > 0) onProgres?.(0, foto.length);
  await Promise.all(Array.from({ length: UNDUHAN_SEKALIGUS }, bekerja));

  const berkas = hasil.filter((satu) => satu !== undefined);
  if (!batal?.aborted) return { berkas, gagal, dibatalkan: false };
  await buangSementara(...berkas);
  return { berkas: [], gagal, dibatalkan: true };
}

import { photoLibrary } from '@/platform/photo-library';
import type { HeaderHttp } from '@/shared/auth/header-sesi';
import { salinFoto } from '@/shared/foto/salin-foto';
import { alamatWeb, ekstensiFoto, urlFotoAsli } from '@/shared/media/berkas-foto';
import { alamatSementara, buangSementara } from '@/shared/media/berkas-sementara';
import { jadikanJpeg } from '@/shared/media/normalisasi-foto';
import { failureText, log } from '@/shared/monitoring/log';

import { simpanKeGaleriTersedia } from './izin';

export const NAMA_ALBUM = 'Dorirur';

/** Adds a file to the app's album, making that if needed. False when it went to the phone's photos without an album. */
export async function daftarkanKeGaleri(berkas: string): Promise<boolean> {
  const album = await photoLibrary.findAlbum(NAMA_ALBUM).catch(() => null);
  if (album) {
    await photoLibrary.add(berkas, album);
    return true;
  }
  try {
    await photoLibrary.createAlbum(NAMA_ALBUM, berkas);
    return true;
  } catch {
    await photoLibrary.add(berkas);
    return false;
  }
}

/** Not every app on a phone can show WebP. */
async function tanpaWebp(berkas: string): Promise<string> {
  if (!berkas.endsWith('.webp')) return berkas;
  try {
    return await jadikanJpeg(berkas);
  } catch (failure) {
    log.warn('[galeri] ubah ke JPEG gagal', { err: failureText(failure) });
    return berkas;
  }
}

/** Saves a photo in its full size to the phone's photos. The permission is the caller's to ask for. */
export async function unduhFotoKeGaleri(url: string, headers?: HeaderHttp): Promise<{ masukAlbum: boolean }> {
  if (!simpanKeGaleriTersedia()) throw new Error('modul galeri belum ter-link');
  const tujuan = (sumber: string, jenisMedia?: string) => alamatSementara('dorirur-', ekstensiFoto(sumber, jenisMedia));
  const salinan = await salinFoto(alamatWeb(url) ? urlFotoAsli(url) : url, tujuan, { headers });
  const berkas = await tanpaWebp(salinan);
  try {
    return { masukAlbum: await daftarkanKeGaleri(berkas) };
  } finally {
    await buangSementara(salinan, berkas);
  }
}

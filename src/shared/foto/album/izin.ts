import { photoLibrary } from '@/platform/photo-library';
import type { LibraryAccess, LibraryPermission } from '@/platform/photo-library/types';
import { failureText, log } from '@/shared/monitoring/log';

export interface IzinGaleri {
  /** With "terbatas" a photo can be saved, but perhaps not into the album. */
  status: 'penuh' | 'terbatas' | 'ditolak' | 'tidak-tersedia';
  /** The system would still show its question. */
  bisaTanyaLagi: boolean;
}

const TIDAK_TERSEDIA: IzinGaleri = { status: 'tidak-tersedia', bisaTanyaLagi: false };

let sudahDicatat = false;

/** False in a browser, and in a build without the photo library. */
export function simpanKeGaleriTersedia(): boolean {
  if (photoLibrary.isAvailable()) return true;
  if (!sudahDicatat) log.warn('[galeri] modul galeri belum ter-link — unduh massal nonaktif, simpan ke galeri juga');
  sudahDicatat = true;
  return false;
}

export const bolehMenyimpan = ({ status }: IzinGaleri): boolean => status === 'penuh' || status === 'terbatas';

/** Tries full access first, and then the smaller right to add photos. */
async function tentukanIzin(ambil: (akses: LibraryAccess) => Promise<LibraryPermission>): Promise<IzinGaleri> {
  const penuh = await ambil('full');
  if (penuh.granted) return { status: penuh.limited ? 'terbatas' : 'penuh', bisaTanyaLagi: true };
  const tulis = await ambil('write');
  if (tulis.granted) return { status: 'terbatas', bisaTanyaLagi: penuh.canAskAgain };
  return { status: 'ditolak', bisaTanyaLagi: penuh.canAskAgain || tulis.canAskAgain };
}

/** Reads the permission without asking for it. Never rejects. */
export async function cekIzinGaleri(): Promise<IzinGaleri> {
  if (!simpanKeGaleriTersedia()) return TIDAK_TERSEDIA;
  try {
    return await tentukanIzin((akses) => photoLibrary.getPermission(akses));
  } catch (failure) {
    log.warn('[galeri] cek izin gagal', { err: failureText(failure) });
    return { status: 'ditolak', bisaTanyaLagi: true };
  }
}

/** Asks the user unless access is full already. A user with limited access is asked each time. Never rejects. */
export async function mintaIzinGaleri(): Promise<IzinGaleri> {
  const sekarang = await cekIzinGaleri();
  if (sekarang.status === 'penuh' || sekarang.status === 'tidak-tersedia') return sekarang;
  try {
    return await tentukanIzin((akses) => photoLibrary.requestPermission(akses));
  } catch (failure) {
    log.warn('[galeri] minta izin gagal', { err: failureText(failure) });
    return { status: 'ditolak', bisaTanyaLagi: false };
  }
}

import { files } from '@/platform/files';
import { alamatSementara, buangSementara } from '@/shared/media/berkas-sementara';
import { failureText, log } from '@/shared/monitoring/log';

import { bolehMenyimpan, cekIzinGaleri, simpanKeGaleriTersedia } from './izin';
import { bacaGaleriPrefs } from './preferensi';
import { daftarkanKeGaleri } from './simpan';

const TANDA_MAKS = 50;

/** The marked files, oldest first. */
const ditandai = new Set<string>();

/** Marks a file as fresh from the app's camera. Photos picked from the phone are in its gallery already. */
export function tandaiHasilKamera(uri: string): void {
  ditandai.add(uri);
  const [tertua] = ditandai;
  if (tertua && ditandai.size > TANDA_MAKS) ditandai.delete(tertua);
}

/**
 * Copies the final `berkas` of a marked photo to the phone's album, if the user has asked for that. Each photo is
 * copied at most once. It never asks for the permission and never rejects.
 */
export async function simpanHasilKamera(uriKamera: string, berkas: string): Promise<void> {
  if (!ditandai.delete(uriKamera)) return;
  if (!(await bacaGaleriPrefs()).simpanKeGaleri || !simpanKeGaleriTersedia()) return;
  const izin = await cekIzinGaleri();
  if (!bolehMenyimpan(izin)) {
    log.warn('[galeri] simpan ke galeri dilewati — izin belum diberikan', { status: izin.status });
    return;
  }
  const salinan = alamatSementara('galeri-', 'jpg');
  try {
    await files.copy(berkas, salinan);
    await daftarkanKeGaleri(salinan);
  } catch (failure) {
    log.warn('[galeri] simpan foto kamera ke galeri gagal', { err: failureText(failure) });
  } finally {
    await buangSementara(salinan);
  }
}

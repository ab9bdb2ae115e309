import { photoLibrary } from '@/platform/photo-library';
import { simpanKeGaleriTersedia } from '@/shared/foto/album/izin';
import { NAMA_ALBUM } from '@/shared/foto/album/simpan';
import { salinFoto } from '@/shared/foto/salin-foto';
import { alamatWeb, ekstensiDari } from '@/shared/media/berkas-foto';
import { alamatSementara, buangSementara } from '@/shared/media/berkas-sementara';
import { failureText, log } from '@/shared/monitoring/log';

import { galeriFotoUrl, type GaleriFotoItem } from './data';

export interface ProgresUnduh {
  /** Saved or failed. */
  done: number;
  total: number;
}

export interface HasilUnduhBatch {
  /** The ids of the photos that reached the phone. */
  tersimpan: readonly string[];
  gagal: number;
  /** Photos went to the phone's gallery without the album. */
  tanpaAlbum: boolean;
  dibatalkan: boolean;
}

/** Any access that lets photos be saved is enough, so whoever has chosen limited access isn't asked again. */
export async function mintaIzinSimpan(): Promise<boolean> {
  try {
    for (const akses of ['full', 'write'] as const) {
      const izin = await photoLibrary.getPermission(akses);
      if (izin.granted || (izin.canAskAgain && (await photoLibrary.requestPermission(akses)).granted)) return true;
    }
  } catch (failure) {
    log.warn('[galeri] minta izin gagal', { err: failureText(failure) });
  }
  return false;
}

/** How the file's name begins, so that the user finds a report's photos in the album. */
export function namaBerkas({ modul, kodeLaporan, recordId, grup }: GaleriFotoItem): string {
  const nama = [modul, kodeLaporan || recordId.slice(0, 8), grup].filter(Boolean).join('-');
  return nama.replace(/[^\w-]+/g, '_').slice(0, 80);
}

/** Saves the files of one run, and says for each whether it reached the album. An album that failed once isn't tried again. */
async function bukaAlbum(): Promise<(berkas: string) => Promise<boolean>> {
  let terjangkau = true;
  const takTerjangkau = () => {
    terjangkau = false;
    return null;
  };
  let album = await photoLibrary.findAlbum(NAMA_ALBUM).catch(takTerjangkau);
  return async (berkas) => {
    if (!album && terjangkau) {
      album = await photoLibrary.createAlbum(NAMA_ALBUM, berkas).catch(takTerjangkau);
      if (album) return true;
    }
    await photoLibrary.add(berkas, album ?? undefined);
    return album !== null;
  };
}

async function unduh(foto: GaleriFotoItem, signal: AbortSignal | undefined): Promise<string> {
  const url = galeriFotoUrl(foto);
  // The address comes from the server, and must not name one of the app's own files.
  if (!alamatWeb(url)) throw new Error('bukan alamat web');
  return salinFoto(url, () => alamatSementara(`${namaBerkas(foto)}-`, ekstensiDari(url)), { signal });
}

interface OpsiBatch {
  onProgress?: (progress: ProgresUnduh) => void;
  /** Aborted, it also ends the photo that is on its way: on a weak signal that may take minutes. */
  signal?: AbortSignal;
}

/** Saves photos to the phone's album, one after another. One that fails is counted, and the run goes on. */
export async function unduhFotoBatch(
  daftar: readonly GaleriFotoItem[],
  { onProgress, signal }: OpsiBatch = {},
): Promise<HasilUnduhBatch> {
  const tersimpan: string[] = [];
  const hasil = { tersimpan, gagal: 0, tanpaAlbum: false, dibatalkan: false };
  if (!simpanKeGaleriTersedia()) return { ...hasil, gagal: daftar.length };
  const simpan = await bukaAlbum();
  for (const foto of daftar) {
    if (signal?.aborted) return { ...hasil, dibatalkan: true };
    let berkas: string | undefined;
    try {
      berkas = await unduh(foto, signal);
      if (!(await simpan(berkas))) hasil.tanpaAlbum = true;
      tersimpan.push(foto.id);
    } catch (failure) {
      if (!berkas && signal?.aborted) return { ...hasil, dibatalkan: true };
      log.warn('[galeri] unduh foto gagal', { id: foto.id, err: failureText(failure) });
      hasil.gagal += 1;
      if (berkas) await buangSementara(berkas);
    }
    onProgress?.({ done: tersimpan.length + hasil.gagal, total: daftar.length });
  }
  return hasil;
}

/** What the user is told after a run. */
export function ringkasanUnduh({ tersimpan: { length: tersimpan }, gagal, tanpaAlbum, dibatalkan }: HasilUnduhBatch) {
  const tempat = tanpaAlbum
    ? 'Tersimpan di galeri HP (album Dorirur tidak bisa dibuat karena izin terbatas).'
    : `Tersimpan di album "${NAMA_ALBUM}".`;
  const baris = [
    `${tersimpan} foto tersimpan.`,
    gagal > 0 && `${gagal} foto gagal diunduh.`,
    dibatalkan && 'Sisa antrean dibatalkan.',
    tersimpan > 0 && tempat,
  ];
  return { judul: gagal > 0 ? 'Unduhan selesai sebagian' : 'Unduhan selesai', pesan: baris.filter(Boolean).join('\n') };
}

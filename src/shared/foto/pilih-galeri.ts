import { pickImages } from '@/platform/image-picker';
import type { PickedImage } from '@/platform/image-picker/types';
import { bacaGpsExif } from '@/shared/geo/exif';
import { buangSementara } from '@/shared/media/berkas-sementara';
import { normalisasiFoto } from '@/shared/media/normalisasi-foto';
import { failureMessage } from '@/shared/monitoring/log';

import type { PickedPhoto } from './picked-photo';

/** Null when the user cancels. A failure becomes a message with `pesanGalatGaleri`. */
export async function pickPhotoFromGallery(): Promise<PickedPhoto | null> {
  const [foto] = await pickMultiplePhotosFromGallery(1);
  return foto ?? null;
}

/** In the order chosen; empty when the user cancels. A file that is no picture fails the whole pick. */
export async function pickMultiplePhotosFromGallery(selectionLimit = 20): Promise<PickedPhoto[]> {
  const dipilih = await pickImages(selectionLimit);
  const foto = await Promise.all(dipilih.map(assetToPickedPhoto));
  if (foto.every(({ width, height }) => width > 0 && height > 0)) return foto;
  await buangSementara(...foto.map(({ uri }) => uri));
  throw new Error('berkas yang dipilih bukan gambar, atau rusak.');
}

async function assetToPickedPhoto({ fileName, exif, ...asli }: PickedImage): Promise<PickedPhoto> {
  // A photo in its own size is better than none.
  const { uri, width, height } = await normalisasiFoto(asli.uri).catch(() => asli);
  if (uri !== asli.uri) await buangSementara(asli.uri);
  return { uri, width, height, source: 'gallery', exif, ...(fileName && { fileName }), ...bacaGpsExif(exif) };
}

const PESAN_GALAT: readonly (readonly [RegExp, string])[] = [
  [
    /icloud|network|download|offline|internet|cloud/i,
    'Foto ini tersimpan di iCloud dan belum bisa diunduh. Periksa koneksi internet, atau buka foto itu di app Foto dulu lalu coba lagi.',
  ],
  [/progress|already|presented|busy/i, 'Galeri masih terbuka. Tunggu sebentar lalu coba lagi.'],
  [
    /permission|denied|izin|akses/i,
    'Aplikasi belum diberi akses ke foto. Buka Pengaturan → Dorirur → Foto, lalu pilih "Semua Foto" atau "Foto Terbatas".',
  ],
];

/** What to tell the user when a pick failed. */
export function pesanGalatGaleri(gagal: unknown): string {
  const teks = failureMessage(gagal);
  const dikenal = PESAN_GALAT.find(([pola]) => pola.test(teks));
  if (dikenal) return dikenal[1];
  return teks ? `Foto tidak bisa dibuka: ${teks}` : 'Foto tidak bisa dibuka. Coba pilih foto lain.';
}

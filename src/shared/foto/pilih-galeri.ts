import { draw } from '@/platform/drawing';
import { files } from '@/platform/files';
import type { EditedImage } from '@/platform/image-editor/types';
import { UnreadablePictureError } from '@/platform/image-editor/unreadable';
import { pickImages } from '@/platform/image-picker';
import type { PickedImage } from '@/platform/image-picker/types';
import { bacaGpsExif } from '@/shared/geo/exif';
import { PANJANG_AWAL_GAMBAR } from '@/shared/media/berkas-foto';
import { buangSementara } from '@/shared/media/berkas-sementara';
import { normalisasiFoto } from '@/shared/media/normalisasi-foto';
import { failureMessage } from '@/shared/monitoring/log';
import { PUTIH } from '@/shared/ui/warna';

import { simpanGambar } from './melukis';
import type { PickedPhoto } from './picked-photo';

/** Of the picture between, which is made smaller afterwards. */
const KUALITAS_ALAS = 0.95;

/** Null when the user cancels. A failure becomes a message with `pesanGalatGaleri`. */
export async function pickPhotoFromGallery(): Promise<PickedPhoto | null> {
  const [foto] = await pickMultiplePhotosFromGallery(1);
  return foto ?? null;
}

/** In the order chosen; empty when the user cancels. A file that is no picture, or a broken one, fails the whole pick. */
export async function pickMultiplePhotosFromGallery(selectionLimit = 20): Promise<PickedPhoto[]> {
  const dipilih = await pickImages(selectionLimit);
  const hasil = await Promise.allSettled(dipilih.map(assetToPickedPhoto));
  const foto = hasil.flatMap((satu) => (satu.status === 'fulfilled' ? [satu.value] : []));
  const gagal = hasil.find((satu) => satu.status === 'rejected');
  if (!gagal) return foto;
  await buangSementara(...dipilih.map(({ uri }) => uri), ...foto.map(({ uri }) => uri));
  throw gagal.reason;
}

async function assetToPickedPhoto({ fileName, exif, ...asli }: PickedImage): Promise<PickedPhoto> {
  const { uri, width, height } = await normalizePhotoToStandard(asli);
  if (uri !== asli.uri) await buangSementara(asli.uri);
  return { uri, width, height, source: 'gallery', exif, ...(fileName && { fileName }), ...bacaGpsExif(exif) };
}

async function normalizePhotoToStandard(asli: Pick<PickedImage, 'uri' | 'width' | 'height'>): Promise<EditedImage> {
  const awal = await awalBerkas(asli.uri);
  const alas = BISA_TEMBUS.test(awal) ? await diAtasPutih(asli.uri).catch(() => asli.uri) : asli.uri;
  try {
    return await normalisasiFoto(alas);
  } catch (failure) {
    if (failure instanceof UnreadablePictureError) throw new Error(HEIC_ATAU_TIFF.test(awal) ? MINTA_JPEG : RUSAK);
    // On a full phone, a photo in its own size is better than none.
    return asli;
  } finally {
    if (alas !== asli.uri) await buangSementara(alas);
  }
}

/** The kinds of picture that may have transparent parts: PNG, GIF and WebP. */
const BISA_TEMBUS = /^(\x89PNG|GIF8|RIFF....WEBP)/s;
/** The kinds that many browsers can't decode. */
const HEIC_ATAU_TIFF = /^(....ftyp(?!avif)|II\*\0|MM\0\*)/s;

const RUSAK = 'berkas yang dipilih bukan gambar, atau rusak.';
const MINTA_JPEG = 'foto HEIC atau TIFF belum bisa dipakai di sini. Pilih foto JPEG.';

const awalBerkas = async (uri: string) => String.fromCharCode(...(await files.readPart(uri, 0, PANJANG_AWAL_GAMBAR)));

/** Makes a JPEG of a picture on a white ground. Otherwise its transparent parts would turn black. */
export async function diAtasPutih(uri: string): Promise<string> {
  const jpeg = await draw(async (studio) => {
    const gambar = await studio.open(uri);
    const bidang = { x: 0, y: 0, width: gambar.width, height: gambar.height };
    return studio.render(
      bidang,
      (kanvas) => {
        kanvas.box(bidang, { fill: PUTIH });
        kanvas.picture(gambar, bidang);
      },
      KUALITAS_ALAS,
    );
  });
  return simpanGambar('galeri', jpeg);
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

import { draw } from '@/platform/drawing';
import { files } from '@/platform/files';
import type { EditedImage, ImageSize } from '@/platform/image-editor/types';
import { UnreadablePictureError } from '@/platform/image-editor/unreadable';
import { pickImages } from '@/platform/image-picker';
import type { PickedImage } from '@/platform/image-picker/types';
import { bacaGpsExif } from '@/shared/geo/exif';
import { PANJANG_AWAL_GAMBAR } from '@/shared/media/berkas-foto';
import { buangSementara } from '@/shared/media/berkas-sementara';
import { normalisasiFoto } from '@/shared/media/normalisasi-foto';
import { rencanaNormalisasi } from '@/shared/media/rencana-foto';
import { failureMessage } from '@/shared/monitoring/log';
import { PUTIH } from '@/shared/ui/warna';
import { galatRuang } from '@/shared/util/penuh';

import { simpanGambar } from './melukis';
import type { PickedPhoto } from './picked-photo';

/** The quality of the picture in between, which is made smaller afterwards. */
const KUALITAS_ALAS = 0.95;

/** Null when the user cancels. A failure becomes a message with `pesanGalatGaleri`. */
export async function pickPhotoFromGallery(): Promise<PickedPhoto | null> {
  const [dipilih] = await pickImages(1);
  return dipilih ? assetToPickedPhoto(dipilih) : null;
}

/**
 * In the order chosen; empty when the user cancels. `onGagal` gets a message that names the files which are broken or no
 * pictures, or too many. The others come all the same.
 */
export async function pickMultiplePhotosFromGallery(
  selectionLimit = 20,
  onGagal?: (pesan: string) => void,
): Promise<PickedPhoto[]> {
  // Neither Android nor a browser stops at the limit. One more than it shows that there were too many.
  const dipilih = await pickImages(selectionLimit > 1 ? selectionLimit + 1 : 1);
  const lebih = dipilih.splice(selectionLimit);
  await buangSementara(...lebih.map(({ uri }) => uri));
  const hasil = await Promise.allSettled(dipilih.map(assetToPickedPhoto));
  const gagal = hasil.flatMap((satu, ke) => {
    if (satu.status === 'fulfilled') return [];
    if (dipilih.length === 1) return [pesanGalatGaleri(satu.reason)];
    const nama = dipilih[ke]!.fileName;
    return [`Foto ke-${ke + 1}${nama ? ` (${nama})` : ''} tidak bisa dibuka: ${failureMessage(satu.reason)}`];
  });
  if (lebih.length > 0) {
    gagal.push(
      `Foto ke-${selectionLimit + 1} dan seterusnya tidak diambil: paling banyak ${selectionLimit} foto sekali pilih.`,
    );
  }
  if (gagal.length > 0) onGagal?.(gagal.join('\n\n'));
  return hasil.flatMap((satu) => (satu.status === 'fulfilled' ? [satu.value] : []));
}

async function assetToPickedPhoto({ fileName, exif, ...asli }: PickedImage): Promise<PickedPhoto> {
  const foto = await normalizePhotoToStandard(asli).catch(async (failure: unknown) => {
    await buangSementara(asli.uri);
    throw failure;
  });
  const utuh = foto.uri !== asli.uri && terpotong(asli) ? asli : undefined;
  if (foto.uri !== asli.uri && !utuh) await buangSementara(asli.uri);
  const { uri, width, height } = foto;
  return {
    uri,
    width,
    height,
    source: 'gallery',
    exif,
    ...(fileName && { fileName }),
    ...(utuh && { utuh }),
    ...bacaGpsExif(exif),
  };
}

const terpotong = ({ width, height }: ImageSize) =>
  rencanaNormalisasi({ lebar: width, tinggi: height }).potong !== null;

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

const HP_PENUH = 'Foto tidak bisa disalin: memori HP penuh. Kosongkan ruang penyimpanan lalu pilih lagi.';

const PESAN_GALAT: readonly (readonly [RegExp, string])[] = [
  [
    // The last is what Android's picker says of a picture that it can't fetch.
    /icloud|network|download|offline|internet|cloud|failed to write a file/i,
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
  if (galatRuang(teks)) return HP_PENUH;
  const dikenal = PESAN_GALAT.find(([pola]) => pola.test(teks));
  if (dikenal) return dikenal[1];
  return teks ? `Foto tidak bisa dibuka: ${teks}` : 'Foto tidak bisa dibuka. Coba pilih foto lain.';
}

import { crypto } from '@/platform/crypto';
import { files } from '@/platform/files';
import { kecilkanUntukUnggah } from '@/shared/media/normalisasi-foto';
import { toHex } from '@/shared/util/hex';

/** From this size on, a photo is made smaller before it goes to the server. */
const BATAS_ASLI_BYTES = 500_000;
const MUTU_JPEG = 0.75;

/** Returns the photo itself when it's small enough, and otherwise a smaller copy. */
export async function fotoUntukUnggah(uri: string): Promise<string> {
  const info = await files.info(uri).catch(() => null);
  return info && info.size < BATAS_ASLI_BYTES ? uri : kecilkanUntukUnggah(uri, MUTU_JPEG);
}

/** Hashes a file. Use it only for small ones, because the phone's digest blocks the script while it runs. */
export async function sha256File(uri: string): Promise<string> {
  return toHex(await crypto.sha256(await files.readBytes(uri)));
}

export interface FotoHashResult {
  hash: string;
  sizeBytes: number;
  /** The file that was hashed, often a smaller copy. This very file must be queued. */
  uri: string;
}

export async function computeFotoHash(asal: string): Promise<FotoHashResult> {
  const uri = await fotoUntukUnggah(asal);
  const info = await files.info(uri);
  if (!info) throw new Error(`foto tidak ditemukan: ${uri}`);
  // A full phone leaves such files.
  if (info.size === 0) throw new Error(`foto kosong: ${uri}`);
  return { hash: await sha256File(uri), sizeBytes: info.size, uri };
}

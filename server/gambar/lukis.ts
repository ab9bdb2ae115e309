import { createHash } from 'node:crypto';
import { readFile, rename, writeFile } from 'node:fs/promises';
import path from 'node:path';

import { buatKuas, type Kuas } from './kuas';
import { bentukRgba, muatSkia } from './skia';

export interface Ukuran {
  lebar: number;
  tinggi: number;
}

const MUTU = 82;

/** Draws a picture and gives it as a file, or with "RGBA" as its bare pixels. */
export async function lukis(
  { lebar, tinggi }: Ukuran,
  format: 'JPEG' | 'PNG' | 'WEBP' | 'RGBA',
  gambar: (kuas: Kuas) => void,
): Promise<Buffer> {
  const skia = await muatSkia();
  const { kit } = skia;
  // The library's own surfaces hold their pixels in a form in which it draws some 20 times slower.
  const { AlphaType, ColorSpace, ColorType } = kit;
  const bentuk = { width: lebar, height: tinggi, alphaType: AlphaType.Premul, colorType: ColorType.RGBA_8888 };
  const piksel = kit.Malloc(Uint8Array, lebar * tinggi * 4);
  const surface = kit.MakeRasterDirectSurface({ ...bentuk, colorSpace: ColorSpace.SRGB }, piksel, lebar * 4)!;
  try {
    const canvas = surface.getCanvas();
    canvas.clear(kit.TRANSPARENT);
    gambar(buatKuas(skia, canvas));
    if (format === 'RGBA') return Buffer.from(canvas.readPixels(0, 0, bentukRgba(kit, lebar, tinggi)) as Uint8Array);
    const hasil = surface.makeImageSnapshot();
    const bytes = hasil.encodeToBytes(kit.ImageFormat[format], MUTU)!;
    hasil.delete();
    return Buffer.from(bytes);
  } finally {
    surface.delete();
    kit.Free(piksel);
  }
}

/**
 * Makes a picture, or takes it from the folder that a test run names in PICTURES, so that its many processes draw each
 * only once. The same key must always mean the same picture.
 */
export async function sekaliSaja(kunci: string, buat: () => Promise<Buffer>): Promise<Buffer> {
  const folder = process.env.PICTURES as string | undefined;
  if (!folder) return buat();
  const berkas = path.join(folder, createHash('sha1').update(kunci).digest('hex'));
  const tersimpan = await readFile(berkas).catch(() => undefined);
  if (tersimpan) return tersimpan;
  const gambar = await buat();
  await writeFile(`${berkas}.${process.pid}`, gambar);
  await rename(`${berkas}.${process.pid}`, berkas);
  return gambar;
}

/** Remembers what was made lately, for all servers of the process: the same key must always mean the same picture. */
export function buatSimpanan<T>(batas: number) {
  const isi = new Map<string, T>();
  return (kunci: string, buat: () => T): T => {
    const nilai = isi.get(kunci) ?? buat();
    isi.delete(kunci);
    isi.set(kunci, nilai);
    if (isi.size > batas) isi.delete(isi.keys().next().value!);
    return nilai;
  };
}

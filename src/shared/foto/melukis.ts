import { v4 as uuid } from 'uuid';

import type { Canvas, Font, Picture, Rect } from '@/platform/drawing/types';
import { files } from '@/platform/files';
import { editedFolder } from '@/platform/image-editor';

/** The JPEG quality of stamped photos and collages. */
export const KUALITAS_JPEG = 0.9;

/** Stores a drawn picture among the edited photos, which are cleared away after some weeks. */
export async function simpanGambar(awalan: string, jpeg: Uint8Array): Promise<string> {
  const uri = `${editedFolder}${awalan}-${uuid()}.jpg`;
  await files.writeBytes(uri, jpeg);
  return uri;
}

/** Fills a box with the middle of a photo, cutting off what doesn't fit its shape. */
export function isiPenuh(kanvas: Canvas, foto: Picture, kotak: Rect): void {
  const skala = Math.min(foto.width / kotak.width, foto.height / kotak.height);
  const [width, height] = [kotak.width * skala, kotak.height * skala];
  kanvas.picture(foto, kotak, { x: (foto.width - width) / 2, y: (foto.height - height) / 2, width, height });
}

/** How far the typeface's baseline lies under the middle of its line, as a share of the text size. */
const DASAR_DARI_TENGAH = 0.364;

/** The baseline of a text that stands in the middle of a line of this height. */
export function garisDasar(atas: number, tinggiBaris: number, { size }: Font): number {
  return atas + tinggiBaris / 2 + size * DASAR_DARI_TENGAH;
}

import * as v from 'valibot';

import type { Form } from '@/shared/form/form';
import { submittedFrom } from '@/shared/form/opening';
import { photosAt, type WithPhotos } from '@/shared/form/photos';
import { catatan } from '@/shared/schemas/isian';

// Steps of a form's check. Each gives its message, or null.

export const wajib = (teks: string, pesan: string) => (teks.trim() === '' ? pesan : null);

export const berfoto = (isian: WithPhotos, tempat: string): boolean => photosAt(isian, tempat).length > 0;

/** Names the first of these places that has no photo. */
export function wajibFoto(isian: WithPhotos, ...tempat: readonly string[]): string | null {
  const kosong = tempat.find((satu) => !berfoto(isian, satu));
  return kosong ? `Foto ${kosong} wajib diisi` : null;
}

/** Places without a photo that a save isn't held back for. */
export type FotoDitunggu = ReadonlySet<string>;
export const TAK_DITUNGGU: FotoDitunggu = new Set();

/**
 * The places that had no photo when an edit was opened. Their photos may still be on the author's phone, and somebody else who corrects
 * a figure can't take them. An edit that submits the report needs them all. `tempat` names the places that the form showed.
 */
export function fotoDitunggu<Isian extends WithPhotos>(
  { opening }: Pick<Form<Isian>, 'opening'>,
  awal: Isian | undefined,
  tempat: (awal: Isian) => readonly string[],
): FotoDitunggu {
  if (!awal || submittedFrom(opening)) return TAK_DITUNGGU;
  return new Set(tempat(awal).filter((satu) => !berfoto(awal, satu)));
}

/** The server would refuse a longer note, hours after the officer has left the form. */
export const periksaCatatan = (teks: string) =>
  v.is(catatan, teks.trim()) ? null : 'Keterangan maksimal 2000 karakter';

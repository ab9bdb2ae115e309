import * as v from 'valibot';

import { photosAt, type WithPhotos } from '@/shared/form/photos';
import { catatan } from '@/shared/schemas/isian';

// Steps of a form's check. Each gives its message, or null.

export const wajib = (teks: string, pesan: string) => (teks.trim() === '' ? pesan : null);

/** Names the first of these places that has no photo. */
export function wajibFoto(isian: WithPhotos, ...tempat: readonly string[]): string | null {
  const kosong = tempat.find((satu) => photosAt(isian, satu).length === 0);
  return kosong ? `Foto ${kosong} wajib diisi` : null;
}

/** The server would refuse a longer note, hours after the officer has left the form. */
export const periksaCatatan = (teks: string) =>
  v.is(catatan, teks.trim()) ? null : 'Keterangan maksimal 2000 karakter';

import { v7 as uuidv7 } from 'uuid';

import { periksaCatatan, wajib } from '@/components/laporan/form/periksa';
import { photosAt, type WithPhotos } from '@/shared/form/photos';
import { EVIDEN_GARDU_GROUPS } from '@/shared/foto/alamat';

import type { Grup } from '../foto';

/** An optional set of photos of one thing, such as the nameplate. Its photos stand in the form's `photos`. */
export interface EvidenIsian {
  /** The row's id in the edited record, or a new one. It is the `tempClientId` of the payload, by which photos find their row. */
  key: string;
  jenis: string;
  keterangan: string;
}

export interface DenganEviden extends WithPhotos {
  eviden: readonly EvidenIsian[];
}

export function evidenBaru(key = uuidv7()): EvidenIsian {
  return { key, jenis: '', keterangan: '' };
}

export const tempatEviden = (key: string, grup: Grup): string => `${key}|${grup}`;

/** Whether nothing was entered in a row. It may stay without a kind, and is not sent. */
export function evidenRowIsEmpty(isian: WithPhotos, { key, jenis, keterangan }: EvidenIsian): boolean {
  return (
    `${jenis}${keterangan}`.trim() === '' &&
    EVIDEN_GARDU_GROUPS.every((grup) => photosAt(isian, tempatEviden(key, grup)).length === 0)
  );
}

/** The message for the form's check, or null. */
export function periksaEviden(isian: DenganEviden): string | null {
  for (const [ke, baris] of isian.eviden.entries()) {
    if (evidenRowIsEmpty(isian, baris)) continue;
    const pesan = wajib(baris.jenis, 'pilih jenis') ?? periksaCatatan(baris.keterangan);
    if (pesan) return `Eviden #${ke + 1}: ${pesan}`;
  }
  return null;
}

/** The patch that takes a row out, and its photos with it. */
export function tanpaEviden({ eviden, photos }: DenganEviden, key: string): DenganEviden {
  const miliknya = EVIDEN_GARDU_GROUPS.map((grup) => tempatEviden(key, grup));
  return {
    eviden: eviden.filter((baris) => baris.key !== key),
    photos: Object.fromEntries(Object.entries(photos).filter(([tempat]) => !miliknya.includes(tempat))),
  };
}

/** The kinds that no other row has. The row's own stays a choice, also when the master list has lost it. */
export function pilihanJenis(
  master: readonly string[],
  eviden: readonly EvidenIsian[],
  { key, jenis }: EvidenIsian,
): string[] {
  const bebas = master.filter((nama) => !eviden.some((lain) => lain.key !== key && lain.jenis.trim() === nama));
  return jenis && !bebas.includes(jenis) ? [...bebas, jenis] : bebas;
}

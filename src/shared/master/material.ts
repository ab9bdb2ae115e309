import { isPlainObject, parseJson } from '@/shared/util/json';
import { rapatkan } from '@/shared/util/teks';

import type { BarisMaterial } from './aturan';
import type { BarisDengan } from './saring';

// A report's material names its row of the master list, and whose material it was.

export const PEMILIK_BAWAAN = 'JMK';
export const NAMA_DROPDOWN_PEMILIK = 'pemilik_material';

export interface OpsiPemilik {
  nilai: string;
  aktif: boolean;
}

export interface TautanMaster {
  materialId: string | null;
  pemilik: string;
}

const PEMILIK_CADANGAN: readonly OpsiPemilik[] = [PEMILIK_BAWAAN, 'NON JMK'].map((nilai) => ({ nilai, aktif: true }));

export const rapikanPemilik = (nilai: unknown): string => rapatkan(nilai) || PEMILIK_BAWAAN;

export const pemilikSama = (a: unknown, b: unknown): boolean =>
  rapikanPemilik(a).toUpperCase() === rapikanPemilik(b).toUpperCase();

/** The owners in a list of the master data, which may be JSON text. Never empty. */
export function daftarPemilik(mentah: unknown): readonly OpsiPemilik[] {
  const isi = typeof mentah === 'string' ? parseJson(mentah) : mentah;
  const daftar: OpsiPemilik[] = [];
  for (const satu of Array.isArray(isi) ? (isi as unknown[]) : []) {
    const { value, label, nama, aktif } = isPlainObject(satu) ? satu : ({ value: satu } as Record<string, unknown>);
    const nilai = rapatkan(value ?? label ?? nama);
    if (nilai && !daftar.some((ada) => pemilikSama(ada.nilai, nilai))) daftar.push({ nilai, aktif: aktif !== false });
  }
  return daftar.length > 0 ? daftar : PEMILIK_CADANGAN;
}

/** The active owners. One that a row has already stays a choice for that row. */
export function pilihanPemilik(daftar: readonly OpsiPemilik[], sekarang: string | null | undefined): string[] {
  const pilihan = daftar.filter(({ aktif }) => aktif).map(({ nilai }) => nilai);
  const milikBaris = rapatkan(sekarang);
  return milikBaris && !pilihan.some((satu) => pemilikSama(satu, milikBaris)) ? [...pilihan, milikBaris] : pilihan;
}

const UUID = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i;

/** Reads the link of a stored or drafted row. A malformed id is dropped here, so that no payload carries it on. */
export function bacaTautanMaster(baris: unknown): TautanMaster {
  const { materialId, material_id, pemilik } = isPlainObject(baris) ? baris : ({} as Record<string, unknown>);
  const id = rapatkan(materialId ?? material_id);
  return { materialId: UUID.test(id) ? id : null, pemilik: rapikanPemilik(pemilik) };
}

type Dicari = BarisDengan<'kategori' | 'item' | 'satuan'>;

/** The id of the one master row with this category and item. Between several, only the unit can decide. */
export function cariIdMaster(master: readonly BarisMaterial[], dicari: Dicari): string | null {
  if (!rapatkan(dicari.kategori) || !rapatkan(dicari.item)) return null;
  const sama = (baris: Dicari, kolom: keyof Dicari) =>
    rapatkan(baris[kolom]).toLowerCase() === rapatkan(dicari[kolom]).toLowerCase();
  const senama = master.filter((baris) => baris.id && sama(baris, 'item') && sama(baris, 'kategori'));
  const calon = senama.length > 1 ? senama.filter((baris) => sama(baris, 'satuan')) : senama;
  return calon.length === 1 ? calon[0]!.id : null;
}

/** The link that a row is sent with: its own, or the one that its names lead to. */
export function fieldMasterPayload(
  baris: Dicari & Partial<TautanMaster>,
  master: readonly BarisMaterial[],
): TautanMaster {
  return { materialId: baris.materialId || cariIdMaster(master, baris), pemilik: rapikanPemilik(baris.pemilik) };
}

/** Links the rows of a payload that have no id yet. @public The app itself doesn't call it. */
export function tautkanMasterPayload<Baris extends Dicari & Partial<TautanMaster>>(
  daftar: readonly Baris[],
  master: readonly BarisMaterial[],
): Baris[] {
  return daftar.map((baris) => (baris.materialId ? baris : { ...baris, materialId: cariIdMaster(master, baris) }));
}

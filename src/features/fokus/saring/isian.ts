import {
  ENTRI_SARING_KOSONG,
  MAKS_ENTRI_SARING,
  samaPenyulang,
  saringAktif,
  type EntriSaring,
  type SaringJaringan,
} from './aturan';

/** The filter as its sheet shows it, before it is applied. */
export interface IsianSaring {
  /** Never empty. Some may have no feeder yet. */
  daftar: readonly EntriSaring[];
  /** The place of the entry whose pickers are open. */
  diubah: number | null;
}

const ISIAN_KOSONG: IsianSaring = { daftar: [ENTRI_SARING_KOSONG], diubah: 0 };

export const mulaiIsian = (saring: SaringJaringan): IsianSaring =>
  saringAktif(saring) ? { daftar: saring.daftar, diubah: null } : ISIAN_KOSONG;

export const gantiEntri = ({ daftar, diubah }: IsianSaring, ke: number, entri: EntriSaring): IsianSaring => ({
  daftar: daftar.map((lama, nomor) => (nomor === ke ? entri : lama)),
  diubah,
});

export function hapusEntri({ daftar, diubah }: IsianSaring, ke: number): IsianSaring {
  if (daftar.length === 1) return ISIAN_KOSONG;
  const sisa = daftar.filter((_, nomor) => nomor !== ke);
  if (diubah === null || diubah === ke) return { daftar: sisa, diubah: null };
  return { daftar: sisa, diubah: diubah > ke ? diubah - 1 : diubah };
}

export const bisaTambah = ({ daftar }: IsianSaring): boolean =>
  daftar.length < MAKS_ENTRI_SARING && daftar.every(({ penyulang }) => penyulang);

export const tambahEntri = ({ daftar }: IsianSaring): IsianSaring => ({
  daftar: [...daftar, ENTRI_SARING_KOSONG],
  diubah: daftar.length,
});

/**
 * Takes over a hit of the search: into the entry that is being changed if it is of the same feeder, else into a free one.
 * Null when there is no room.
 */
export function pilihTujuan({ daftar, diubah }: IsianSaring, nilai: EntriSaring): IsianSaring | null {
  const kini = diubah === null ? undefined : daftar[diubah];
  const kosong = daftar.findIndex(({ penyulang }) => !penyulang);
  const tujuan =
    diubah !== null && kini && (!kini.penyulang || samaPenyulang(kini, nilai))
      ? diubah
      : kosong >= 0
        ? kosong
        : daftar.length;
  if (tujuan >= MAKS_ENTRI_SARING) return null;
  return { daftar: [...daftar.slice(0, tujuan), nilai, ...daftar.slice(tujuan + 1)], diubah: tujuan };
}

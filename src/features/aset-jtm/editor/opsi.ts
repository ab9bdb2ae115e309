import type { MasterPenyulang } from '@/shared/master/rekaman';
import { barisSama, samakan, teksUnik } from '@/shared/master/saring';
import { kunciWilayah } from '@/shared/util/kunci-wilayah';

import type { TipePerKategori } from '../data/konstruksi';
import { KATEGORI_KONSTRUKSI } from '../format';
import type { WilayahTulis } from '../rekaman-segmen';
import { bandingNama } from '../urutan';
import type { Konstruksi } from './isian';

export const JENIS_KONDUKTOR = ['AAAC', 'AAACS', 'MVTIC'];
export const LUAS_PENAMPANG = ['35', '50', '70', '95', '120', '150', '240'];
export const NILAI_KATEGORI = KATEGORI_KONSTRUKSI.map(({ nilai }) => nilai);
export const JENIS_TIANG = ['BETON', 'BESI', 'KAYU'];
export const JUMLAH_SIRKUIT = ['1', '2', '3', '4'];

/** The options with the current value in front where they lack it, so that a stored value stays selectable. */
export function denganNilai(opsi: readonly string[], nilai: string): readonly string[] {
  return nilai.trim() && !opsi.some((satu) => samakan(satu) === samakan(nilai)) ? [nilai, ...opsi] : opsi;
}

/** A tap on the chosen category clears it. The type stays only where the new category has it too. */
export function ketukKategori(kini: Konstruksi, diketuk: string, perKategori: TipePerKategori): Konstruksi {
  const kategori = diketuk === kini.kategori ? '' : diketuk;
  const konstruksi = perKategori.get(kategori)?.find((tipe) => samakan(tipe) === samakan(kini.konstruksi)) ?? '';
  return { kategori, konstruksi };
}

export const adaKonstruksi = ({ kategori, konstruksi }: Konstruksi): boolean => !!(kategori || konstruksi.trim());

export function wilayahUntuk(
  daftar: readonly WilayahTulis[],
  ulp: string | null | undefined,
): WilayahTulis | undefined {
  const dicari = kunciWilayah(ulp, 'ULP');
  return daftar.find(({ ulpKey }) => ulpKey === dicari);
}

/** The master rows of some areas, or without any all rows that name their units. */
export function masterDalam(baris: readonly MasterPenyulang[], wilayah: readonly WilayahTulis[]): MasterPenyulang[] {
  return baris.filter(({ up3, ulp }) => up3 && ulp && (wilayah.length === 0 || wilayahUntuk(wilayah, ulp)));
}

/** The choices for each level of a line's name, under the levels above it. */
export function opsiIdentitas(baris: readonly MasterPenyulang[], penyulang: string, zona: string) {
  const unik = (dari: readonly MasterPenyulang[], kolom: 'penyulang' | 'zona' | 'segmen') =>
    teksUnik(dari, kolom).sort(bandingNama);
  const sepenyulang = penyulang ? barisSama(baris, 'penyulang', penyulang) : [];
  return {
    penyulang: unik(baris, 'penyulang'),
    zona: unik(sepenyulang, 'zona'),
    segmen: unik(barisSama(sepenyulang, 'zona', zona), 'segmen'),
  };
}

export const saringNomorTiang = (teks: string): string => teks.replace(/\D/g, '').slice(0, 5);

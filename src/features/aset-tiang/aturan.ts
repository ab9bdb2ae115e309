import { labelUlp, rangkai } from '@/features/aset-jtm/format';
import { WARNA_PERHATIAN } from '@/features/aset-jtm/warna';
import type { Seksi } from '@/shared/dashboard/seksi';
import { persen } from '@/shared/util/angka';

import type { StatusTiang } from './api';
import type { AsetTiang, RingkasanTiang } from './rekaman';
import { WARNA_BELUM_DIPAKAI } from './warna';

/** What is wrong with a pole's record, in the words and colours of the dashboard's cards. */
export const KUALITAS_TIANG: readonly { key: StatusTiang; label: string; keterangan: string; warna: string }[] = [
  { key: 'tanpa_koordinat', label: 'Tanpa koordinat', keterangan: 'Tidak tampil di peta', warna: WARNA_PERHATIAN },
  {
    key: 'belum_dipakai',
    label: 'Belum dipakai',
    keterangan: 'Belum jadi anggota saluran mana pun',
    warna: WARNA_BELUM_DIPAKAI,
  },
];

export const labelKualitas = (status: string): string =>
  KUALITAS_TIANG.find(({ key }) => key === status)?.label ?? status;

/** "BETON · 12/350"; empty when neither is known. */
export const ringkasTiang = ({ jenis, ukuranTiang }: Pick<AsetTiang, 'jenis' | 'ukuranTiang'>): string =>
  rangkai([jenis, ukuranTiang]);

/** A chosen unit as people know it; its key when the summary doesn't have it. */
export function namaUlp({ perUlp }: Pick<RingkasanTiang, 'perUlp'>, ulp: string): string {
  const unit = perUlp.find(({ ulpKey }) => ulpKey === ulp);
  return unit ? labelUlp(unit) : ulp;
}

export interface SeksiUlp extends Seksi<AsetTiang> {
  unit: Pick<AsetTiang, 'ulp' | 'ulpKey'>;
  jumlah: number;
}

/**
 * Groups the rows by unit as they follow each other, so that a later page never moves a row above the reader. The summary
 * knows how many a unit has, of which only some may be loaded.
 */
export function seksiPerUlp(rows: readonly AsetTiang[], perUlp: RingkasanTiang['perUlp'] = []): SeksiUlp[] {
  const jumlah = new Map(perUlp.map((satu) => [satu.ulpKey, satu.jumlah]));
  const kelompok: AsetTiang[][] = [];
  for (const tiang of rows) {
    const terakhir = kelompok.at(-1);
    if (terakhir && terakhir[0]?.ulpKey === tiang.ulpKey) terakhir.push(tiang);
    else kelompok.push([tiang]);
  }
  return kelompok.map((data, ke) => {
    const { ulp, ulpKey } = data[0]!;
    return { title: `${ulpKey}:${ke}`, data, unit: { ulp, ulpKey }, jumlah: jumlah.get(ulpKey ?? '') ?? data.length };
  });
}

/** The share of the points that aren't counted in `kurang`. Under a quality filter it would say nothing. */
export function persenLengkap({ total }: RingkasanTiang, kurang: number, tersaring: boolean): string {
  return (!tersaring && persen(total - kurang, total)) || '—';
}

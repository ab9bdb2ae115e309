import { fmtDesimal } from '@/shared/util/angka';
import { kunciWilayah } from '@/shared/util/kunci-wilayah';
import { naik } from '@/shared/util/urutan';

import type { CakupanSaluran, SaluranRingkas } from '../rekaman';

/** A segment with its patrols. Without any, `c` is missing. */
export interface PasanganCakupan {
  l: SaluranRingkas;
  c?: CakupanSaluran;
}

export const TANPA_PENYULANG = 'Tanpa penyulang';

/** Whether the segment was patrolled within the period. */
export const tercakup = ({ c }: PasanganCakupan): boolean => !!c && c.jumlahPeriode > 0;

/** "ULP Kota" as "KOTA". Empty for who belongs to no single ULP. */
export function ulpSendiri(ulp: string | null): string {
  const kunci = kunciWilayah(ulp, 'ULP');
  return kunci === 'ALL' ? '' : kunci;
}

/** The segments of the user's ULP. Without a ULP, all segments. The server writes a segment's id in any letter case. */
export function susunSegmen(
  saluran: readonly SaluranRingkas[],
  cakupan: readonly CakupanSaluran[],
  ulp: string | null,
): PasanganCakupan[] {
  const perSaluran = new Map(cakupan.map((satu) => [satu.saluranId.toUpperCase(), satu]));
  const milik = ulpSendiri(ulp);
  return saluran
    .filter((l) => !milik || (l.ulp ?? '').toUpperCase().replace(/^ULP\s+/, '') === milik)
    .map((l) => ({ l, c: perSaluran.get(l.id.toUpperCase()) }));
}

/** Segments that weren't patrolled: first those that never were, then the longest neglected, the longer ones before others. */
export function segmenBelum(segmen: readonly PasanganCakupan[], n = 15): PasanganCakupan[] {
  const terakhir = ({ c }: PasanganCakupan) => c?.terakhir.tanggalInspeksi ?? '';
  return segmen
    .filter((satu) => !tercakup(satu))
    .sort((a, b) => naik(terakhir(a), terakhir(b)) || b.l.panjangMeter - a.l.panjangMeter)
    .slice(0, n);
}

export interface CakupanPenyulang {
  penyulang: string;
  segmen: number;
  tercakup: number;
  meter: number;
  meterTercakup: number;
}

/** The feeders, the least covered first. */
export function cakupanPerPenyulang(segmen: readonly PasanganCakupan[]): CakupanPenyulang[] {
  const perNama = new Map<string, CakupanPenyulang>();
  for (const satu of segmen) {
    const penyulang = satu.l.penyulang ?? TANPA_PENYULANG;
    const baris = perNama.get(penyulang) ?? { penyulang, segmen: 0, tercakup: 0, meter: 0, meterTercakup: 0 };
    perNama.set(penyulang, baris);
    baris.segmen += 1;
    baris.meter += satu.l.panjangMeter;
    if (tercakup(satu)) {
      baris.tercakup += 1;
      baris.meterTercakup += satu.l.panjangMeter;
    }
  }
  return [...perNama.values()].sort((a, b) => a.tercakup / a.segmen - b.tercakup / b.segmen);
}

/** "9,9 km"; from 10 kilometres on without decimals. */
export const km = (meter: number): string => `${fmtDesimal(meter / 1000, meter < 10_000 ? 1 : 0)} km`;

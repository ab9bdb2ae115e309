import { bolehTarikKembali, sedangDiperiksa, statusBolehDiubah } from '@/shared/laporan/alur';
import type { Baris } from '@/shared/laporan/baris-daftar';
import { statusLaporan } from '@/shared/laporan/rekaman';
import type { AksiBilah, AksiMenu, AturanTawaran } from '@/shared/laporan/tawaran';
import type { KmsRow } from '@/shared/schemas/kms-row';
import { angka } from '@/shared/util/angka';

export type BarisKms = Baris<KmsRow>;

export const rencanaKm = ({ rencanaKms }: BarisKms): number => angka(rencanaKms);
export const realisasiKm = ({ realisasiKms }: BarisKms): number => angka(realisasiKms);

/** What a report counts for: the kilometres that were done, or until then those that are planned. */
export const kmsValue = (row: BarisKms): number =>
  realisasiKm(row) > 0 ? realisasiKm(row) : Math.max(0, rencanaKm(row));

/** What of that is only planned. */
export const kmsBelumDikerjakan = (row: BarisKms): number => (realisasiKm(row) > 0 ? 0 : kmsValue(row));

/** Writes kilometres with fewer decimals for larger values, so that they fit a table's column. */
export function fmtKm(km: number): string {
  if (km >= 100) return km.toFixed(0);
  return km.toFixed(km >= 10 ? 1 : 2);
}

const terisi = (km: unknown): km is number => Number.isFinite(km);

export const formatKm = (km: unknown): string | null => (terisi(km) ? `${km.toFixed(2)} km` : null);

/** "Realisasi · 2.50 / 3.00 km". */
export function ringkasKms({ tahap, realisasiKms, rencanaKms }: BarisKms): string {
  const km = [realisasiKms, rencanaKms]
    .filter(terisi)
    .map((satu) => satu.toFixed(2))
    .join(' / ');
  return [tahap, km && `${km} km`].filter(Boolean).join(' · ') || '—';
}

/** Team leads of a ULP write these reports, so only the UP3 approves them, and nobody acts for their creator. */
export const tawaranKms: AturanTawaran = (modul, laporan, { id, role }) => {
  const status = statusLaporan(laporan);
  const pembuat = laporan.createdBy === id;
  const pemilik = pembuat || role === 'ADMIN';
  const menyetujui = role === 'TL_UP3' || role === 'ADMIN';
  const mengubah = pemilik && statusBolehDiubah(modul, status, role);

  const bilah: AksiBilah[] = [];
  if (menyetujui && sedangDiperiksa(status)) bilah.push('reject', 'approve');
  if (menyetujui && status === 'CLOSED') bilah.push('reopen');
  if (pemilik && status === 'DRAFT') bilah.push('submit_new');
  if (pemilik && status === 'REJECT') bilah.push('submit_revision');

  const menu: AksiMenu[] = mengubah ? ['edit'] : [];
  if (mengubah && status === 'DRAFT') menu.push('edit-kirim');
  if (mengubah && status === 'REJECT') menu.push('edit-submit');
  if (bolehTarikKembali(status, pembuat)) menu.push('withdraw');
  if (mengubah) menu.push('hapus');
  return { bilah, menu };
};

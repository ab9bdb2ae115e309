import * as v from 'valibot';

import { catatan, isian as skemaIsian } from '@/shared/schemas/isian';
import type { KmsRow, STATUS_PADAM_KMS, TAHAP_KMS } from '@/shared/schemas/kms-row';
import { ISO_DATE_PATTERN } from '@/shared/util/wita';

import { alasanRuasKurang, ruasFormDariLaporan, ruasKosong, type RuasForm } from '../ruas';

const MAKS_KMS_LAPORAN = 99_999;

export interface IsianKms {
  tanggal: string;
  tahap: (typeof TAHAP_KMS)[number];
  statusPadam: (typeof STATUS_PADAM_KMS)[number];
  up3: string;
  ulp: string;
  ruas: readonly RuasForm[];
  /** Kilometres, as they were typed. */
  rencanaKms: string;
  realisasiKms: string;
  catatan: string;
}

/** Reads a number, or a text that holds nothing but a number. A comma may mark the decimals. */
export function angkaKms(nilai: unknown): number | null {
  const km = typeof nilai === 'string' && nilai.trim() !== '' ? Number(nilai.replace(',', '.')) : nilai;
  return typeof km === 'number' && Number.isFinite(km) ? km : null;
}

/** A plan has no realised length, whatever was typed before the stage was changed. */
export const realisasiIsian = ({ tahap, realisasiKms }: IsianKms): number | null =>
  tahap === 'Realisasi' ? angkaKms(realisasiKms) : null;

export function isianDariLaporan(laporan: Partial<KmsRow>): IsianKms {
  return {
    tanggal: laporan.tanggal ?? '',
    tahap: laporan.tahap === 'Realisasi' ? 'Realisasi' : 'Rencana',
    statusPadam: laporan.statusPadam === 'Padam' ? 'Padam' : 'Tanpa Padam',
    up3: laporan.up3 ?? '',
    ulp: laporan.ulp ?? '',
    ruas: ruasFormDariLaporan(laporan),
    rencanaKms: `${laporan.rencanaKms ?? ''}`,
    realisasiKms: `${laporan.realisasiKms ?? ''}`,
    catatan: laporan.catatan ?? '',
  };
}

export const isianBaru = (tanggal: string): IsianKms => isianDariLaporan({ tanggal });

/** Segments belong to the feeders of one ULP, so another unit empties the rows. */
export function pilihUnit(lama: IsianKms, tingkat: 'up3' | 'ulp', nilai: string): Partial<IsianKms> {
  if (lama[tingkat] === nilai) return {};
  return { ulp: '', [tingkat]: nilai, ruas: lama.ruas.map(({ key }) => ({ ...ruasKosong(), key })) };
}

function alasanKmsKurang(nama: string, teks: string): string | null {
  const km = angkaKms(teks);
  if (km === null || km < 0) return `${nama} KMS belum diisi`;
  return km > MAKS_KMS_LAPORAN ? `${nama} KMS maksimal 99.999` : null;
}

/** The server would refuse a long note hours later, when nobody is there to shorten it. */
const SKEMA_CATATAN = skemaIsian({ catatan });

export function periksaKms(isian: IsianKms): string | null {
  if (!ISO_DATE_PATTERN.test(isian.tanggal)) return 'Tanggal harus format YYYY-MM-DD';
  if (!isian.up3 || !isian.ulp) return 'Wilayah wajib lengkap: UP3 dan ULP';
  return (
    alasanRuasKurang(isian.ruas) ??
    alasanKmsKurang('Rencana', isian.rencanaKms) ??
    (isian.tahap === 'Realisasi' ? alasanKmsKurang('Realisasi', isian.realisasiKms) : null) ??
    v.safeParse(SKEMA_CATATAN, { catatan: isian.catatan.trim() }).issues?.[0].message ??
    null
  );
}

import { fmtAngka } from '@/shared/util/angka';
import { isPlainObject } from '@/shared/util/json';
import { kunciWilayah } from '@/shared/util/kunci-wilayah';
import { gabungTeks } from '@/shared/util/teks';

import { pemilikSama, rapikanPemilik } from './material';

/** What is left in the warehouse of a ULP. */
export interface SisaStokUlp {
  ulpKey: string;
  diperbarui: string;
  /** Entries of one material and owner add up. A balance may be negative. */
  sisa: { materialId: string; pemilik: string; saldo: number }[];
}

/** The key under which the server knows a ULP. Null for an empty name and for "ALL". */
export function kunciUlp(nama: string | null | undefined): string | null {
  const kunci = kunciWilayah(nama, 'ULP');
  return kunci === '' || kunci === 'ALL' ? null : kunci;
}

/** Reads the server's answer; null when it has another shape. Entries that can't be read are left out one by one. */
export function bacaSisaStok(jawaban: unknown): SisaStokUlp | null {
  if (!isPlainObject(jawaban)) return null;
  const { ulpKey, diperbarui, sisa } = jawaban;
  if (typeof ulpKey !== 'string' || !Array.isArray(sisa)) return null;
  return {
    ulpKey,
    diperbarui: typeof diperbarui === 'string' ? diperbarui : '',
    sisa: sisa.filter(isPlainObject).flatMap(({ materialId, pemilik, saldo: mentah }) => {
      const saldo = Number(mentah);
      const utuh = typeof materialId === 'string' && typeof pemilik === 'string' && Number.isFinite(saldo);
      return utuh ? [{ materialId, pemilik, saldo }] : [];
    }),
  };
}

export function saldoSisa({ sisa }: SisaStokUlp, materialId: string, pemilik: string | null | undefined): number {
  const total = sisa
    .filter((satu) => satu.materialId.toLowerCase() === materialId.toLowerCase() && pemilikSama(satu.pemilik, pemilik))
    .reduce((jumlah, { saldo }) => jumlah + saldo, 0);
  return Math.round(total * 1000) / 1000;
}

/** "Sisa 12,5 kg (NON JMK)". */
export function teksSisa(saldo: number, satuan: string | null | undefined, pemilik: string | null | undefined): string {
  return gabungTeks(' ', ['Sisa', fmtAngka(saldo), satuan?.trim(), `(${rapikanPemilik(pemilik)})`]);
}

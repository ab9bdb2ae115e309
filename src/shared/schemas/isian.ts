import * as v from 'valibot';

import { ISO_DATE_PATTERN } from '@/shared/util/wita';

import { objekBebas } from './dasar';

/** "rencanaKms" is read as "Rencana KMS". */
function namaTampil(kunci: string): string {
  const kata = kunci
    .replace(/[A-Z]/g, (huruf) => ` ${huruf.toLowerCase()}`)
    .replace(/\b(up3|ulp|kms)\b/g, (singkatan) => singkatan.toUpperCase());
  return kata.charAt(0).toUpperCase() + kata.slice(1);
}

function batas({ requirement, input }: v.BaseIssue<unknown>): string {
  const angka = Number(requirement).toLocaleString('id-ID');
  return typeof input === 'string' ? `${angka} karakter` : angka;
}

function pesanBaku(kunci: string, masalah: v.BaseIssue<unknown>): string {
  const nama = namaTampil(kunci);
  // An empty field for a number arrives as NaN.
  if (['undefined', 'null', 'NaN'].includes(masalah.received)) return `${nama} wajib diisi`;
  switch (masalah.type) {
    case 'picklist':
      return `${nama} belum dipilih`;
    case 'number':
      return `${nama} harus berupa angka`;
    case 'integer':
      return `${nama} harus bilangan bulat`;
    case 'min_value':
    case 'min_length':
      return `${nama} minimal ${batas(masalah)}`;
    case 'max_value':
    case 'max_length':
      return `${nama} maksimal ${batas(masalah)}`;
    default:
      return `${nama} tidak valid`;
  }
}

/**
 * What a form or a request may hold; members that aren't listed are dropped. A form shows only the first message,
 * so those of the library are replaced by ones that name the field.
 */
export function isian<Isi extends v.ObjectEntries>(isi: Isi) {
  const bernama = Object.entries(isi).map(([kunci, skema]) => [
    kunci,
    v.config(skema, { message: (masalah) => pesanBaku(kunci, masalah) }),
  ]);
  return v.config(v.pipe(objekBebas, v.object(Object.fromEntries(bernama) as Isi)), {
    message: (masalah) => pesanBaku(v.getDotPath(masalah) ?? 'isian', masalah),
  });
}

export const teksWajib = (pesan: string) => v.pipe(v.string(), v.minLength(1, pesan));

export const tanggal = v.pipe(v.string(), v.regex(ISO_DATE_PATTERN, 'format tanggal YYYY-MM-DD'));
export const garisLintang = v.pipe(v.number(), v.minValue(-90), v.maxValue(90));
export const garisBujur = v.pipe(v.number(), v.minValue(-180), v.maxValue(180));
export const kondisiPekerjaan = v.pipe(v.array(v.string()), v.minLength(1, 'Minimal pilih 1 kondisi pekerjaan'));
export const catatan = v.nullish(v.pipe(v.string(), v.maxLength(2000)));

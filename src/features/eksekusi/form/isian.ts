import * as v from 'valibot';

import {
  periksaYangDiubah,
  untukSkema,
  vegetasiBaru,
  vegetasiDariLaporan,
  type IsianVegetasi,
} from '@/components/laporan/form/isian-vegetasi';
import { wajibFoto } from '@/components/laporan/form/periksa';
import { klasifikasiKategori } from '@/features/temuan/item';
import type { TemuanRecord } from '@/features/temuan/rekaman';
import { tempatDariTemuan } from '@/features/temuan/untuk-laporan';
import { eksekusiP0CreateSchema, eksekusiRowCreateSchema } from '@/shared/schemas/eksekusi';
import { jumlahAngka } from '@/shared/util/angka';

import type { Eksekusi } from '../data';
import type { VarianEksekusi } from '../varian';

/** The values of a ROW or P0 report's form, new or edited. */
export interface IsianEksekusi extends IsianVegetasi {
  /** The finding that the report answers. */
  temuanId: string | null;
  eksekusi: string;
}

/** The places of its photos. The first one decides the point. */
export const TEMPAT_FOTO = ['sebelum', 'sesudah'] as const;

export function isianBaru(hariIni: string, temuanId: string | null = null): IsianEksekusi {
  return { ...vegetasiBaru(hariIni), temuanId, eksekusi: 'PANGKAS' };
}

/** The species that a finding names, or null: most name only what is wrong with the tree. */
export function pohonTemuan(temuan: TemuanRecord | undefined, daftar: readonly string[]): string | null {
  const jenis = temuan?.items?.[0]?.jenis;
  return jenis && daftar.includes(jenis) ? jenis : null;
}

/** What a new report takes from the finding that it answers: its place, and the number of trees unless the officer has changed it. */
export function isianDariTemuan(temuan: TemuanRecord, isian: IsianEksekusi): Partial<IsianEksekusi> {
  const pohon = (temuan.items ?? []).filter(({ kategori }) => klasifikasiKategori(kategori) === 'VEGETASI');
  const jumlah = isian.jumlah === 1 && jumlahAngka(pohon.map((satu) => satu.jumlah));
  return { ...tempatDariTemuan(temuan, isian), ...(jumlah && { jumlah }) };
}

export function isianDariLaporan(laporan: Eksekusi, hariIni: string): IsianEksekusi {
  return {
    ...vegetasiDariLaporan(laporan, hariIni),
    temuanId: laporan.temuanId ?? null,
    eksekusi: laporan.eksekusi ?? 'PANGKAS',
  };
}

/** The message of the first field that isn't right, or null. */
export function periksaKolom({ denganSubUlp }: VarianEksekusi, isian: IsianEksekusi): string | null {
  const { issues } = v.safeParse(denganSubUlp ? eksekusiP0CreateSchema : eksekusiRowCreateSchema, untukSkema(isian));
  return issues ? issues[0].message || 'Input tidak valid' : null;
}

export function periksaBaru(varian: VarianEksekusi, isian: IsianEksekusi): string | null {
  return periksaKolom(varian, isian) ?? wajibFoto(isian, ...TEMPAT_FOTO);
}

export const periksaEdit = (isian: IsianEksekusi, awal: IsianEksekusi): string | null =>
  periksaYangDiubah(eksekusiRowCreateSchema, isian, awal);

import { bacaanLaporan, type Bacaan } from '@/shared/laporan/bacaan';
import {
  eksekusiP0ListResponseSchema,
  eksekusiP0Schema,
  eksekusiRowListResponseSchema,
  eksekusiRowSchema,
  type EksekusiP0,
} from '@/shared/schemas/eksekusi';

/** A ROW or a P0 report. They are the same but for the sub-ULP, which only P0 has. */
export type Eksekusi = EksekusiP0;

export type BacaanEksekusi = Bacaan<Eksekusi, Eksekusi>;

export const eksekusiRowApi = bacaanLaporan('eksekusi_row', {
  daftar: eksekusiRowListResponseSchema,
  satu: eksekusiRowSchema,
}) as BacaanEksekusi;

export const useEksekusiRowList = eksekusiRowApi.useList;

export const eksekusiP0Api: BacaanEksekusi = bacaanLaporan('eksekusi_p0', {
  daftar: eksekusiP0ListResponseSchema,
  satu: eksekusiP0Schema,
});

export const useEksekusiP0List = eksekusiP0Api.useList;

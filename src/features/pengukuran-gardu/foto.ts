import { fotoPhasaField, fotoPhasaWhenField } from '@/shared/laporan/snapshot';
import type { PlainObject } from '@/shared/util/json';
import { teksTerisi } from '@/shared/util/teks';

import type { Fase } from './aturan/fase';

/** One reading of a set, and the photo of its meter. Only a balancing has a side: "sebelum" or "sesudah". */
export interface SelUkur {
  fase: Fase;
  sisi?: string;
}

/** The photo's name in forms, drafts and addresses: "r", or "r_sebelum". */
export const fieldFotoUkur = ({ fase, sisi }: SelUkur): string => (sisi ? `${fase}_${sisi}` : fase);

/** The field in which a record has the photo: "fotoRUrl", or "fotoRSebelumUrl". */
export const kolomFotoUkur = ({ fase, sisi }: SelUkur): string =>
  sisi ? fotoPhasaWhenField(fase, sisi) : fotoPhasaField(fase);

/** The photo's address, as a report or one of its directions has stored it. */
export const urlFotoJurusan = (baris: object, sel: SelUkur): string | null =>
  teksTerisi((baris as PlainObject)[kolomFotoUkur(sel)]);

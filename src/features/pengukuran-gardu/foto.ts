import { fotoPhasaField, fotoPhasaWhenField } from '@/shared/laporan/snapshot';
import type { PlainObject } from '@/shared/util/json';
import { teksTerisi } from '@/shared/util/teks';

import type { Fase } from './aturan/fase';

/** Says which reading a meter's photo shows. Only a balancing has a side: "sebelum" or "sesudah". */
export interface TitikFoto {
  fase: Fase;
  sisi?: string;
}

/** The photo's name in forms, drafts and addresses: "r", or "r_sebelum". */
export const fieldFotoUkur = ({ fase, sisi }: TitikFoto): string => (sisi ? `${fase}_${sisi}` : fase);

/** The field in which a record has the photo: "fotoRUrl", or "fotoRSebelumUrl". */
export const kolomFotoUkur = ({ fase, sisi }: TitikFoto): string =>
  sisi ? fotoPhasaWhenField(fase, sisi) : fotoPhasaField(fase);

/** The photo's address, as a report or one of its directions has stored it. */
export const urlFotoJurusan = (baris: object, titik: TitikFoto): string | null =>
  teksTerisi((baris as PlainObject)[kolomFotoUkur(titik)]);

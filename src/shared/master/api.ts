import * as v from 'valibot';

import { apiClient } from '@/shared/api/client';
import type { RequestOptions } from '@/shared/api/http';
import { objekBebas } from '@/shared/schemas/dasar';
import {
  masterJenisPohonListResponseSchema,
  masterMaterialListResponseSchema,
  masterPekerjaanListResponseSchema,
  masterPenyulangListResponseSchema,
  masterUnitListResponseSchema,
} from '@/shared/schemas/master';

import type { MasterTemuan } from './rekaman';

/** Answers are read-only, because all their readers share them. */
type HanyaBaca<Isi> = { readonly [nama in keyof Isi]: Isi[nama] extends (infer Satu)[] ? readonly Satu[] : Isi[nama] };

/** A record of which the server may leave out everything but the id. */
type Sebagian<Rekaman extends { id: string }> = Pick<Rekaman, 'id'> & {
  readonly [kolom in keyof Rekaman]?: Rekaman[kolom] | null;
};

export interface JawabanDropdown {
  readonly dropdown?: readonly { readonly values?: unknown }[];
}
interface JawabanTemuan {
  readonly temuan?: readonly Sebagian<MasterTemuan>[];
}

async function ambil<Isi>(
  schema: v.GenericSchema<unknown, Isi>,
  nama: string,
  params?: RequestOptions['params'],
): Promise<HanyaBaca<Isi>> {
  const { data } = await apiClient.get(`/api/master-${nama}`, { params });
  return v.parse(schema, data) as HanyaBaca<Isi>;
}

/** The master data as the server has it, for phones whose replica lacks it. */
export const masterApi = {
  listPenyulang: () => ambil(masterPenyulangListResponseSchema, 'penyulang'),
  listJenisPohon: () => ambil(masterJenisPohonListResponseSchema, 'jenis-pohon'),
  listUnit: () => ambil(masterUnitListResponseSchema, 'unit'),
  listPekerjaanJtm: () => ambil(masterPekerjaanListResponseSchema, 'pekerjaan-jtm'),
  listPekerjaanGardu: () => ambil(masterPekerjaanListResponseSchema, 'pekerjaan-gardu'),
  listMaterial: () => ambil(masterMaterialListResponseSchema, 'material'),

  // These are handed on as they came, unless it's a page of some network's sign-in instead of the server's answer.
  listDropdown: (nama: string) => ambil(objekBebas, 'dropdown', { nama }) as Promise<JawabanDropdown>,
  listTemuan: () => ambil(objekBebas, 'temuan') as Promise<JawabanTemuan>,
};

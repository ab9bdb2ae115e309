import * as v from 'valibot';

import { apiClient } from '@/shared/api/client';
import { bukanPesan } from '@/shared/api/daftar-jawaban';
import type { RequestOptions } from '@/shared/api/http';
import {
  masterJenisPohonListResponseSchema,
  masterMaterialListResponseSchema,
  masterPekerjaanGarduListResponseSchema,
  masterPekerjaanJtmListResponseSchema,
  masterPenyulangListResponseSchema,
  masterUnitListResponseSchema,
} from '@/shared/schemas/master';

import type { MasterFormulaGardu, MasterTemuan } from './rekaman';

type Params = RequestOptions['params'];

interface Saringan {
  search?: string;
  /** The inactive ones too. */
  all?: boolean;
}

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
interface JawabanFormula {
  readonly formulas?: readonly Sebagian<MasterFormulaGardu>[];
}

const minta = async (nama: string, params?: Params): Promise<unknown> =>
  (await apiClient.get(`/api/master-${nama}`, { params })).data;

async function ambil<Isi>(
  schema: v.GenericSchema<unknown, Isi>,
  nama: string,
  params?: Params,
): Promise<HanyaBaca<Isi>> {
  return v.parse(schema, await minta(nama, params)) as HanyaBaca<Isi>;
}

const saring = ({ search, all }: Saringan = {}): Params => ({
  search: search || undefined,
  all: all ? '1' : undefined,
});

/** The master data as the server has it, for phones whose replica lacks it. */
export const masterApi = {
  listPenyulang: (params?: Params) => ambil(masterPenyulangListResponseSchema, 'penyulang', params),
  listJenisPohon: (search?: string) => ambil(masterJenisPohonListResponseSchema, 'jenis-pohon', saring({ search })),
  listUnit: (params?: Params) => ambil(masterUnitListResponseSchema, 'unit', params),
  listPekerjaanJtm: (saringan?: Saringan) =>
    ambil(masterPekerjaanJtmListResponseSchema, 'pekerjaan-jtm', saring(saringan)),
  listPekerjaanGardu: (saringan?: Saringan) =>
    ambil(masterPekerjaanGarduListResponseSchema, 'pekerjaan-gardu', saring(saringan)),
  listMaterial: (saringan?: Saringan) => ambil(masterMaterialListResponseSchema, 'material', saring(saringan)),

  // These are handed on as they came, unless they are a mere message.
  listDropdown: async (nama: string): Promise<JawabanDropdown> => bukanPesan(await minta('dropdown', { nama })),
  listTemuan: async () => bukanPesan(await minta('temuan')) as JawabanTemuan,
  listFormulaGardu: async () => bukanPesan(await minta('formula-gardu')) as JawabanFormula,
};

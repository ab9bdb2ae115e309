import * as v from 'valibot';

import { type Feature } from '../../core/feature';
import { route } from '../../core/router';
import { records, type State } from '../../core/state';
import { buatMaster, type Master, MASTER_KOSONG } from './master';

declare module '../../core/state' {
  interface State {
    master: Master;
  }
}

interface Entry {
  id: string;
  aktif?: boolean;
}

const listQuery = v.object({
  search: v.optional(v.string(), ''),
  /** "1" asks for the inactive ones too. */
  all: v.optional(v.string()),
});

/** The path of one master list. A search keeps the entries that contain the text in any field. */
function list(path: string, name: string, read: (state: State) => readonly Entry[]) {
  return route(`GET /api/master-${path}`, { query: listQuery }, ({ state, query: { search, all } }) => {
    const wanted = search.trim().toLowerCase();
    const rows = read(state).filter(
      ({ id: _, aktif = true, ...texts }) =>
        (aktif || all === '1') &&
        Object.values(texts).some((value) => typeof value === 'string' && value.toLowerCase().includes(wanted)),
    );
    return { total: rows.length, [name]: rows };
  });
}

export const master: Feature = [
  records('master', ({ demo }) => (demo ? buatMaster() : structuredClone(MASTER_KOSONG))),

  list('penyulang', 'penyulang', ({ segmen, segmenTambahan }) => [
    ...segmen.map(({ jalur: _, induk: __, cabang: ___, ...row }) => row),
    ...segmenTambahan,
  ]),
  list('unit', 'unit', (state) => state.master.unit),
  list('jenis-pohon', 'jenisPohon', (state) => state.master.jenisPohon),
  list('pekerjaan-jtm', 'pekerjaan', (state) => state.master.pekerjaanJtm),
  list('pekerjaan-gardu', 'pekerjaan', (state) => state.master.pekerjaanGardu),
  list('material', 'material', (state) => state.master.material),
  list('temuan', 'temuan', (state) => state.master.temuan),
  list('formula-gardu', 'formulas', (state) => state.master.formulaGardu),

  route('GET /api/master-dropdown', { query: v.object({ nama: v.optional(v.string()) }) }, ({ state, query }) => {
    const dropdown = state.master.dropdown.filter(({ nama }) => query.nama === undefined || nama === query.nama);
    return { total: dropdown.length, dropdown };
  }),
];

import { type State } from '../core/state';
import { type Gardu } from '../features/gardu/gardu';
import { type RiwayatGardu } from '../features/gardu/riwayat';

/** Whose phones get a row: everybody's, those of a UP3, or those of a ULP. Units are named by their keys. */
export interface Scope {
  up3?: string | null;
  ulp?: string | null;
}

/** One row of a table in the phones' replica. */
export interface Row {
  table: string;
  id: string;
  scope: Scope;
  /** What the server has of it. */
  record: object;
}

/** Turns the server's records into the rows of the replica's tables. */
export function* readRows({ master, segmen, segmenTambahan, gardu, riwayatGardu }: State): Generator<Row> {
  const daftarGardu = [...gardu.values()];
  const riwayat = [...riwayatGardu.values()];

  yield* rows(() => ({}), {
    master_unit: master.unit,
    master_jenis_pohon: master.jenisPohon,
    master_dropdown: master.dropdown.map((row) => ({ ...row, data: null })),
    master_pekerjaan_jtm: master.pekerjaanJtm,
    master_pekerjaan_gardu: master.pekerjaanGardu,
    master_material: master.material,
    master_temuan: master.temuan,
    master_formula_gardu: master.formulaGardu,
    master_eviden_gardu: master.evidenGardu,
  });
  yield* rows(({ up3Key }) => ({ up3: up3Key }), {
    master_penyulang: [...segmen.map(({ jalur: _, ...row }) => row), ...segmenTambahan],
  });
  yield* rows(({ up3Key, ulpKey }) => ({ up3: up3Key, ulp: ulpKey }), {
    aset_gardu: daftarGardu,
    aset_gardu_eviden: daftarGardu.flatMap((row) => photosOf(row, row.id, null)),
    aset_gardu_history: riwayat,
    aset_gardu_history_eviden: riwayat.flatMap((row) => photosOf(row, row.asetGarduId, row.id)),
  });
}

interface Fields {
  id: string;
  up3Key?: string | null;
  ulpKey?: string | null;
}

/** A row for each kind of photo that a substation or an entry of its history has. */
function photosOf(owner: Gardu | RiwayatGardu, asetGarduId: string, historyId: string | null) {
  const { id, eviden, up3Key, ulpKey, createdAt } = owner;
  return eviden.map(({ jenis, fotoUrls }, urutan) => ({
    id: `${id}-${urutan}`,
    historyId,
    asetGarduId,
    jenis,
    urutan,
    fotoUrls,
    keterangan: null,
    up3Key,
    ulpKey,
    createdAt,
  }));
}

function* rows(scopeOf: (record: Fields) => Scope, tables: Record<string, readonly Fields[]>): Generator<Row> {
  for (const [table, records] of Object.entries(tables)) {
    for (const record of records) {
      yield { table, id: record.id, scope: scopeOf(record), record };
    }
  }
}

/** Columns of the type `numeric`, which the sync service sends as text so that no digit is lost. */
const NUMERIC = new Set(['latitude', 'longitude', 'kapasitas', 'thresholdGreen', 'thresholdYellow']);

/** A record as the sync service writes it: its columns as JSON. The replica ignores unknown columns. */
export function toData(record: object): string {
  const columns: Record<string, unknown> = {};
  for (const field in record) {
    columns[columnName(field)] = toColumn(field, record[field as keyof typeof record]);
  }
  return JSON.stringify(columns);
}

/** Booleans become numbers, lists JSON text, and a time "2025-06-02 03:30:00Z". */
function toColumn(field: string, value: unknown) {
  if (typeof value === 'boolean') return Number(value);
  if (typeof value === 'object') return value && JSON.stringify(value);
  if (typeof value === 'number') return NUMERIC.has(field) ? String(value) : value;
  return typeof value === 'string' && field.endsWith('At') ? value.replace('T', ' ').replace('.000Z', 'Z') : value;
}

const columnNames = new Map([['eviden', 'eviden_json']]);

/** "kodeGardu" is the column "kode_gardu". */
function columnName(field: string): string {
  const name = columnNames.get(field) ?? field.replace(/[A-Z]/g, (capital) => `_${capital.toLowerCase()}`);
  columnNames.set(field, name);
  return name;
}

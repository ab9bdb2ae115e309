import { parseJson, type PlainObject } from '@/shared/util/json';
import { angkaAtauNull, daftarDari, daftarTeks, sebagaiTeks, teksAtauNull } from '@/shared/util/nilai';
import { toInstant } from '@/shared/util/wita';

/** How many substations the server gives at a time, and the fallback table. */
export const BATAS_DAFTAR_GARDU = 10_000;

/** A row of the replica, by column name. */
export type BarisReplika = Readonly<Record<string, unknown>>;

/** The photos of one kind. A photo's position in the list is its index at the photo service. */
export interface GarduEviden {
  jenis: string;
  fotoUrls: string[];
}

const jsonKolom = (nilai: unknown) => (typeof nilai === 'string' && nilai !== '' ? parseJson(nilai) : undefined);

export const daftarTeksJson = (nilai: unknown): string[] => daftarTeks(jsonKolom(nilai));

/** The photos of a substation, by kind. */
export const bacaEviden = (nilai: unknown): GarduEviden[] =>
  daftarDari(nilai, ({ jenis, fotoUrls }) => ({ jenis: sebagaiTeks(jenis), fotoUrls: daftarTeks(fotoUrls) }));

/** The photos in a JSON column. What is broken in it counts as no photos, so that no screen trips over it. */
export const evidenJson = (nilai: unknown): GarduEviden[] => bacaEviden(jsonKolom(nilai));

/** A substation's data, as pickers and suggestions hand it to a form. */
export type AsetGardu = ReturnType<typeof rowToAsetGardu>;

/** Never fails: a value of the wrong kind becomes null. Nothing is trimmed. */
export function rowToAsetGardu(row: BarisReplika) {
  return {
    id: sebagaiTeks(row.id),
    kodeGardu: sebagaiTeks(row.kode_gardu),
    ssotNumber: angkaAtauNull(row.ssot_number),
    up3: teksAtauNull(row.up3),
    ulp: teksAtauNull(row.ulp),
    subUlp: teksAtauNull(row.sub_ulp),
    penyulang: teksAtauNull(row.penyulang),
    zona: teksAtauNull(row.zona),
    segmen: teksAtauNull(row.segmen),
    alamat: teksAtauNull(row.alamat),
    latitude: angkaAtauNull(row.latitude),
    longitude: angkaAtauNull(row.longitude),
    jenis: teksAtauNull(row.jenis),
    merk: teksAtauNull(row.merk),
    /** Of the transformer, in kVA. */
    kapasitas: angkaAtauNull(row.kapasitas),
    /** Fewer than 3 means a single-phase substation. */
    fasa: angkaAtauNull(row.fasa),
    tap: teksAtauNull(row.tap),
    tahun: teksAtauNull(row.tahun),
    noSeriTrafo: teksAtauNull(row.no_seri_trafo),
    arahSequence: teksAtauNull(row.arah_sequence),
    owner: teksAtauNull(row.owner),
    statusGardu: teksAtauNull(row.status_gardu),
    statusOperasi: teksAtauNull(row.status_operasi),
  };
}

/** A substation of the register, whichever copy it comes from. */
export type LocalGardu = ReturnType<typeof rowToLocalGardu>;
export function rowToLocalGardu(row: BarisReplika) {
  const diubah = toInstant(teksAtauNull(row.updated_at) ?? '').getTime();
  // A copy by spreading would take ten times as long, and lists have thousands of rows.
  return Object.assign(rowToAsetGardu(row), {
    eviden: evidenJson(row.eviden_json),
    /** When this copy was last refreshed, in milliseconds since 1970. */
    lastSyncAt: Number.isNaN(diubah) ? Date.now() : diubah,
  });
}

const KOLOM_SNAPSHOT = [
  'id',
  'kodeGardu',
  'ssotNumber',
  'up3',
  'ulp',
  'subUlp',
  'penyulang',
  'zona',
  'segmen',
  'alamat',
  'latitude',
  'longitude',
  'jenis',
  'merk',
  'kapasitas',
  'fasa',
  'tap',
  'tahun',
  'noSeriTrafo',
  'owner',
  'statusOperasi',
  'statusGardu',
] as const satisfies readonly (keyof AsetGardu)[];

/** The copy that a report stores, so that it keeps the substation's data as it was. Empty fields are left out. */
export function buildGarduSnapshot(gardu: AsetGardu | null): PlainObject | null {
  const terisi = KOLOM_SNAPSHOT.map((kolom) => [kolom, gardu?.[kolom] ?? ''] as const).filter(([, isi]) => isi !== '');
  return terisi.length > 0 ? Object.fromEntries(terisi) : null;
}

/** What the fields of a substation are called in forms and in its history. */
export const FIELD_LABEL = {
  kodeGardu: 'Kode Gardu',
  ssotNumber: 'SSOT Number',
  up3: 'UP3',
  ulp: 'ULP',
  subUlp: 'Sub-ULP',
  penyulang: 'Penyulang',
  zona: 'Zona',
  segmen: 'Segmen',
  alamat: 'Alamat',
  latitude: 'Latitude',
  longitude: 'Longitude',
  jenis: 'Jenis',
  merk: 'Merk',
  kapasitas: 'Kapasitas (kVA)',
  fasa: 'Fasa',
  tap: 'Tap',
  tahun: 'Tahun',
  noSeriTrafo: 'No Seri Trafo',
  arahSequence: 'Arah Sequence',
  owner: 'Owner',
  statusOperasi: 'Status Operasi',
  statusGardu: 'Status Gardu',
} as const satisfies Record<Exclude<keyof AsetGardu, 'id'>, string>;

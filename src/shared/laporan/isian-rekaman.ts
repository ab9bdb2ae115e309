import { putuskanBentrok, same } from '@/shared/mutation-queue/bentrok';
import { EVIDENCE, only } from '@/shared/mutation-queue/isian';
import { unwrapSnapshot } from '@/shared/offline/merge-pending';
import { isPlainObject, type PlainObject } from '@/shared/util/json';
import { angkaLonggar, daftarDari, objekAtauKosong, teksAtauNull } from '@/shared/util/nilai';

const BACAAN = ['r', 's', 't', 'n', 'ff', 'fn'];

/**
 * The fields of reports that belong together. One alone would place a report in two areas, mix two measurements, give a plan a
 * realised length, or the defects of a finding another class than theirs. `payload` has all fields of a request for a
 * substation, and its edit always names the units beside them.
 */
export const SEHIMPUN: readonly (readonly string[])[] = [
  ['latitude', 'longitude'],
  ['up3', 'ulp', 'subUlp', 'penyulang', 'zona', 'segmen', 'ruas', 'payload'],
  ['tahap', 'realisasiKms'],
  ['klasifikasi', 'items'],
  ['kodeGardu', 'namaGardu', 'asetGarduId', 'garduSnapshot'],
  [...BACAAN.flatMap((titik) => [titik, `${titik}Sebelum`, `${titik}Sesudah`]), 'mode', 'jurusan', 'kvaTotal'],
];

/** A measurement's directions in the order in which a form has them. The server may have another one. */
function menurutNomor(jurusan: unknown): unknown {
  if (!Array.isArray(jurusan)) return jurusan;
  const nomor = (satu: unknown) => angkaLonggar(objekAtauKosong(satu).nomor) ?? 0;
  return [...(jurusan as unknown[])].sort((a, b) => nomor(a) - nomor(b));
}

/**
 * Whether one of these ids belongs to a direction that a record doesn't have. Photos find a direction by its id, so one that was
 * measured anew has to be sent also when its readings are the old ones.
 */
export function adaJurusanBaru(ids: readonly (string | null | undefined)[], { jurusan }: PlainObject): boolean {
  const dikenal = idJurusan(jurusan);
  return ids.some((id) => id && !dikenal.includes(id));
}

export const idJurusan = (jurusan: unknown) => daftarDari(jurusan, ({ id }) => teksAtauNull(id));

/** The lists of a report's rows as a record names them, each with the name of its field in an edit. */
const DAFTAR_BARIS = { items: 'children.items', materials: 'children.material', eviden: EVIDENCE } as const;

/** These fields of an edit as a record has them. The record may hold its rows beside the report, under other names. */
export function isianRekaman(rekaman: unknown, nama: readonly string[]): PlainObject {
  const semua = { ...objekAtauKosong(rekaman), ...unwrapSnapshot(rekaman) };
  const daftar = Object.entries(DAFTAR_BARIS).map(([diRekaman, medan]) => [medan, semua[diRekaman]] as const);
  const isian: PlainObject = { ...semua, jurusan: menurutNomor(semua.jurusan), ...Object.fromEntries(daftar) };
  return Object.fromEntries(nama.map((satu) => [satu, isian[satu] ?? null]));
}

interface Suntingan {
  /** The record that the form was filled from. */
  asli: object;
  /** All fields that the edit sends. */
  isian: PlainObject;
  /** Those that count as changed even if they look the same. */
  tersentuh: readonly string[];
}

/** The fields of an edit that its author has changed, each with the value that he saw. */
export function yangDilihat({ asli, isian, tersentuh }: Suntingan): PlainObject {
  const seen = isianRekaman(asli, Object.keys(isian));
  const { changes } = putuskanBentrok({
    seen,
    mine: isian,
    theirs: seen,
    groups: SEHIMPUN,
    touched: tersentuh,
  });
  return only(seen, Object.keys(changes));
}

/**
 * What screens show of an edit while it waits, less all that its author has left as it was: laid over a newer record, an old
 * value would hide what somebody else has changed.
 */
export function hanyaPerubahan(snapshot: PlainObject, { asli, isian }: Suntingan, dilihat: PlainObject): PlainObject {
  const berubah = (isi: PlainObject, semula: PlainObject) =>
    Object.fromEntries(
      Object.entries(isi).filter(([nama, nilai]) => (nama in isian ? nama in dilihat : !same(nilai, semula[nama]))),
    );
  const laporanAsli = objekAtauKosong(unwrapSnapshot(asli));
  const { laporan, ...lain } = snapshot;
  if (!isPlainObject(laporan)) return berubah(snapshot, laporanAsli);
  const tetap = Object.entries(DAFTAR_BARIS).filter(([, medan]) => medan in isian && !(medan in dilihat));
  for (const [diRekaman] of tetap) delete lain[diRekaman];
  return { ...berubah(lain, objekAtauKosong(asli)), laporan: berubah(laporan, laporanAsli) };
}

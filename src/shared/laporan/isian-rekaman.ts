import { unwrapSnapshot } from '@/shared/offline/merge-pending';
import { isPlainObject, type PlainObject } from '@/shared/util/json';
import { daftarDari, objekAtauKosong, teksAtauNull } from '@/shared/util/nilai';
import { putuskanBentrok, same } from '@/shared/versi/bentrok';
import { only } from '@/shared/versi/medan';
import { ARUS, bacaanDari, isianDariRekaman, namaDiEdit, TEGANGAN } from '@/shared/versi/rincian';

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
  [...bacaanDari([...ARUS, ...TEGANGAN]), 'mode', 'jurusan', 'kvaTotal'],
];

/**
 * Whether one of these ids belongs to a direction that a record doesn't have. Photos find a direction by its id, so one that was
 * measured anew has to be sent also when its readings are the old ones.
 */
export function adaJurusanBaru(ids: readonly (string | null | undefined)[], { jurusan }: PlainObject): boolean {
  const dikenal = idJurusan(jurusan);
  return ids.some((id) => id && !dikenal.includes(id));
}

export const idJurusan = (jurusan: unknown) => daftarDari(jurusan, ({ id }) => teksAtauNull(id));

/** These fields of an edit as a record has them. */
export function isianRekaman(rekaman: unknown, nama: readonly string[]): PlainObject {
  const isian = isianDariRekaman(rekaman);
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
 * value would hide what somebody else has changed. A list of rows that the edit sends stays even if it looks the same: the edit
 * replaces the server's, and only this list names the photos that go there after it.
 */
export function hanyaPerubahan(snapshot: PlainObject, { asli, isian }: Suntingan, dilihat: PlainObject): PlainObject {
  const berubah = (isi: PlainObject, semula: PlainObject) =>
    Object.fromEntries(
      Object.entries(isi).filter(([nama, nilai]) => {
        const medan = nama in isian ? nama : namaDiEdit(nama);
        return medan in isian ? medan in dilihat : !same(nilai, semula[nama]);
      }),
    );
  const laporanAsli = objekAtauKosong(unwrapSnapshot(asli));
  const { laporan, ...lain } = snapshot;
  if (!isPlainObject(laporan)) return berubah(snapshot, laporanAsli);
  return { ...berubah(lain, objekAtauKosong(asli)), laporan: berubah(laporan, laporanAsli) };
}

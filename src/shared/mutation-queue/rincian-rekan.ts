import { bacaTautanMaster } from '@/shared/master/material';
import { isPlainObject, parseJson, type PlainObject } from '@/shared/util/json';
import { angkaLonggar, daftarDari, objekAtauKosong, teksAtauNull } from '@/shared/util/nilai';

import { putuskanBentrok } from './bentrok';
import { changedBy, only, seenBy, type Change } from './isian';
import type { MutationQueueRow } from './row';

export const LIST_PREFIX = 'children.';
/** New photos have their places in these rows. */
export const EVIDENCE_LIST = `${LIST_PREFIX}eviden`;

/**
 * The fields of an edit in which each list of its report's rows is one of its own. The edit sends them together, but somebody
 * else may have changed another one than its author.
 */
export function splitLists({ children, ...others }: PlainObject): PlainObject {
  const lists = Object.entries(objekAtauKosong(children)).map(([name, rows]) => [LIST_PREFIX + name, rows] as const);
  return { ...others, ...Object.fromEntries(lists) };
}

/** The lists of its report's rows that an edit changes. It sends the others too. */
export function changedLists(row: Change): string[] {
  const mine = splitLists(only(changedBy(row), ['children']));
  const before = seenBy(row);
  if (!before) return Object.keys(mine);
  const seen = splitLists(before);
  const touched = daftarDari(mine[EVIDENCE_LIST], (one) => one).length > 0 ? [EVIDENCE_LIST] : [];
  return Object.keys(putuskanBentrok({ seen, mine, theirs: seen, touched }).changes);
}

const umum = ({ item, jumlah, satuan }: PlainObject, ke: number) => ({
  urutan: ke + 1,
  item: teksAtauNull(item),
  jumlah: angkaLonggar(jumlah),
  satuan: teksAtauNull(satuan),
});

/** The rows of a record as an edit sends them. */
const UNTUK_KIRIM: Readonly<Record<string, (baris: PlainObject, ke: number) => PlainObject>> = {
  items: (baris, ke) => ({
    ...umum(baris, ke),
    kategoriPkr: teksAtauNull(baris.kategoriPkr),
    jenisPkr: teksAtauNull(baris.jenisPkr),
    tindakan: teksAtauNull(baris.tindakan),
  }),
  material: (baris, ke) => ({
    ...umum(baris, ke),
    kategori: teksAtauNull(baris.kategori),
    ...bacaTautanMaster(baris),
  }),
};

/**
 * The changes of an edit as it sends them, after they were compared by `splitLists`. The lists that its author has left alone
 * are those of the server.
 */
export function gabungRincian(
  changes: PlainObject,
  { mine, theirs }: Record<'mine' | 'theirs', PlainObject>,
): PlainObject {
  const milik = objekAtauKosong(mine.children);
  const berubah = Object.keys(milik).filter((nama) => LIST_PREFIX + nama in changes);
  const isian = Object.fromEntries(Object.entries(changes).filter(([nama]) => !nama.startsWith(LIST_PREFIX)));
  if (berubah.length === 0) return isian;
  const diServer = objekAtauKosong(theirs.children);
  const daftar = Object.entries(milik).map(([nama, baris]) => {
    const untukKirim = UNTUK_KIRIM[nama];
    if (berubah.includes(nama) || !untukKirim || !Array.isArray(diServer[nama])) return [nama, baris] as const;
    return [nama, daftarDari(diServer[nama], (satu) => satu).map(untukKirim)] as const;
  });
  return { ...isian, children: Object.fromEntries(daftar) };
}

/** The name of a list in what screens show of an edit. */
const tampil = (nama: string) => (nama === 'material' ? 'materials' : nama);

/**
 * An edit without the rows that its author throws away with an earlier one. Its form showed them, and so it sends them too,
 * although he has changed other lists there.
 */
export function tanpaRincianDibuang(
  row: Change & Pick<MutationQueueRow, 'optimistic_snapshot'>,
  dibuang: Change,
): Pick<MutationQueueRow, 'payload' | 'seen' | 'optimistic_snapshot'> {
  const milik = changedLists(row);
  const semula = objekAtauKosong(seenBy(dibuang)?.children);
  const nama = changedLists(dibuang)
    .filter((satu) => !milik.includes(satu))
    .map((satu) => satu.slice(LIST_PREFIX.length))
    .filter((satu) => satu in UNTUK_KIRIM && Array.isArray(semula[satu]));
  const payload = objekAtauKosong(parseJson(row.payload));
  const seen = seenBy(row);
  if (nama.length === 0 || !isPlainObject(payload.children) || !seen) return row;

  const baris = nama.map((satu) => [satu, daftarDari(semula[satu], (isi) => isi)] as const);
  const kirim = baris.map(([satu, isi]) => [satu, isi.map(UNTUK_KIRIM[satu]!)] as const);
  const snapshot = parseJson(row.optimistic_snapshot ?? 'null');
  const terlihat = Object.fromEntries(baris.map(([satu, isi]) => [tampil(satu), isi]));
  return {
    payload: JSON.stringify({ ...payload, children: { ...payload.children, ...Object.fromEntries(kirim) } }),
    seen: JSON.stringify({ ...seen, children: { ...objekAtauKosong(seen.children), ...only(semula, nama) } }),
    optimistic_snapshot: isPlainObject(snapshot)
      ? JSON.stringify({ ...snapshot, ...terlihat })
      : row.optimistic_snapshot,
  };
}

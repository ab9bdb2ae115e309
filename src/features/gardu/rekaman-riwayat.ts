import { objectAnswer } from '@/shared/api/http';
import { isPlainObject, parseJson, type PlainObject } from '@/shared/util/json';
import { angkaAtauNull, daftarDari, daftarTeks, objekAtauKosong, sebagaiTeks, teksAtauNull } from '@/shared/util/nilai';

import type { BarisReplika } from './rekaman';

const terisi = (nilai: unknown) => teksAtauNull(nilai) || null;

/** The server sends lists and objects as they are; the replica holds them as JSON. */
const terurai = (nilai: unknown): unknown => (typeof nilai === 'string' ? parseJson(nilai) : nilai);

/** The photos of one kind as they were after a change. */
const bacaEviden = (isi: PlainObject) => ({
  id: sebagaiTeks(isi.id),
  historyId: sebagaiTeks(isi.historyId),
  jenis: sebagaiTeks(isi.jenis),
  urutan: angkaAtauNull(isi.urutan) ?? 0,
  fotoUrls: daftarTeks(terurai(isi.fotoUrls)),
  keterangan: teksAtauNull(isi.keterangan),
  createdAt: sebagaiTeks(isi.createdAt),
});

/** One approved change of a substation's record. */
export type GarduHistoryEntry = ReturnType<typeof bacaEntri>;
function bacaEntri(isi: PlainObject) {
  const sebelum = terurai(isi.snapshotBefore);
  return {
    id: sebagaiTeks(isi.id),
    asetGarduId: sebagaiTeks(isi.asetGarduId),
    /** "CREATE" or "UPDATE". */
    action: teksAtauNull(isi.action) ?? 'UPDATE',
    createRequestId: terisi(isi.createRequestId),
    updateRequestId: terisi(isi.updateRequestId),
    snapshotBefore: isPlainObject(sebelum) ? sebelum : null,
    snapshotAfter: objekAtauKosong(terurai(isi.snapshotAfter)),
    changedFields: daftarTeks(terurai(isi.changedFields)),
    submittedBy: terisi(isi.submittedBy),
    submittedByName: terisi(isi.submittedByName),
    submittedAt: terisi(isi.submittedAt),
    verifiedBy: terisi(isi.verifiedBy),
    verifiedByName: terisi(isi.verifiedByName),
    verifiedAt: terisi(isi.verifiedAt),
    note: terisi(isi.note),
    createdAt: sebagaiTeks(isi.createdAt),
    eviden: daftarDari(isi.eviden, bacaEviden),
  };
}

export type RiwayatGardu = ReturnType<typeof bacaRiwayat>;

/** The server's history of one substation, the newest change first. */
export function bacaRiwayat(jawaban: unknown) {
  const isi = objectAnswer(jawaban);
  const history = daftarDari(isi.history, bacaEntri);
  return { count: angkaAtauNull(isi.count) ?? history.length, history };
}

/** Names the columns of a replica's row as the server names the members of its answers. */
const denganNamaServer = (row: BarisReplika): PlainObject =>
  Object.fromEntries(
    Object.entries(row).map(([kolom, isi]) => [
      kolom.replace(/_(\w)/g, (_, huruf: string) => huruf.toUpperCase()),
      isi,
    ]),
  );

/** The replica's history rows of one substation, each with its photo rows. */
export function rowsToRiwayat(rows: readonly BarisReplika[], fotoRows: readonly BarisReplika[]): RiwayatGardu {
  const eviden = fotoRows.map((row) => bacaEviden(denganNamaServer(row)));
  const history = rows.map((row) => {
    const entri = bacaEntri(denganNamaServer(row));
    return { ...entri, eviden: eviden.filter(({ historyId }) => historyId === entri.id) };
  });
  return { count: history.length, history };
}

import { objectAnswer } from '@/shared/api/http';
import { isPlainObject, parseJson, type PlainObject } from '@/shared/util/json';
import { angkaAtauNull, daftarDari, daftarTeks, objekAtauKosong, sebagaiTeks, teksAtauNull } from '@/shared/util/nilai';

import type { BarisReplika, GarduEviden } from './rekaman';

/** The photos of one kind as they were after a change. */
export interface GarduHistoryEviden extends GarduEviden {
  id: string;
  historyId: string;
  urutan: number;
  keterangan: string | null;
  createdAt: string;
}

/** One approved change of a substation's record. */
export interface GarduHistoryEntry {
  id: string;
  asetGarduId: string;
  /** "CREATE" or "UPDATE". */
  action: string;
  createRequestId: string | null;
  updateRequestId: string | null;
  snapshotBefore: PlainObject | null;
  snapshotAfter: PlainObject;
  changedFields: string[];
  submittedBy: string | null;
  submittedByName: string | null;
  submittedAt: string | null;
  verifiedBy: string | null;
  verifiedByName: string | null;
  verifiedAt: string | null;
  note: string | null;
  createdAt: string;
  eviden: GarduHistoryEviden[];
}

/** Newest first. */
export interface RiwayatGardu {
  count: number;
  history: GarduHistoryEntry[];
}

const terisi = (nilai: unknown) => teksAtauNull(nilai) || null;

/** The server sends lists and objects as they are; the replica holds them as JSON. */
const terurai = (nilai: unknown): unknown => (typeof nilai === 'string' ? parseJson(nilai) : nilai);

const bacaEviden = (isi: PlainObject): GarduHistoryEviden => ({
  id: sebagaiTeks(isi.id),
  historyId: sebagaiTeks(isi.historyId),
  jenis: sebagaiTeks(isi.jenis),
  urutan: angkaAtauNull(isi.urutan) ?? 0,
  fotoUrls: daftarTeks(terurai(isi.fotoUrls)),
  keterangan: teksAtauNull(isi.keterangan),
  createdAt: sebagaiTeks(isi.createdAt),
});

function bacaEntri(isi: PlainObject): GarduHistoryEntry {
  const sebelum = terurai(isi.snapshotBefore);
  return {
    id: sebagaiTeks(isi.id),
    asetGarduId: sebagaiTeks(isi.asetGarduId),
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

/** The server's history of one substation. */
export function bacaRiwayat(jawaban: unknown): RiwayatGardu {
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

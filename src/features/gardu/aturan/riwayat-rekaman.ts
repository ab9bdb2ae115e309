import type { PlainObject } from '@/shared/util/json';

import {
  angkaKolom,
  daftarTeksJson,
  objekJson,
  teksKolom,
  teksWajib,
  type BarisReplika,
  type GarduEviden,
} from '../rekaman';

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

const terisi = (nilai: unknown) => teksKolom(nilai) || null;

const rowToEviden = (row: BarisReplika): GarduHistoryEviden => ({
  id: teksWajib(row.id),
  historyId: teksWajib(row.history_id),
  jenis: teksWajib(row.jenis),
  urutan: angkaKolom(row.urutan) ?? 0,
  fotoUrls: daftarTeksJson(row.foto_urls),
  keterangan: teksKolom(row.keterangan),
  createdAt: teksWajib(row.created_at),
});

/** The replica's history rows of one substation, each with its photo rows. */
export function rowsToRiwayat(rows: readonly BarisReplika[], fotoRows: readonly BarisReplika[]): RiwayatGardu {
  const eviden = fotoRows.map(rowToEviden);
  const history = rows.map((row): GarduHistoryEntry => {
    const id = teksWajib(row.id);
    return {
      id,
      asetGarduId: teksWajib(row.aset_gardu_id),
      action: teksKolom(row.action) ?? 'UPDATE',
      createRequestId: terisi(row.create_request_id),
      updateRequestId: terisi(row.update_request_id),
      snapshotBefore: objekJson(row.snapshot_before),
      snapshotAfter: objekJson(row.snapshot_after) ?? {},
      changedFields: daftarTeksJson(row.changed_fields),
      submittedBy: terisi(row.submitted_by),
      submittedByName: terisi(row.submitted_by_name),
      submittedAt: terisi(row.submitted_at),
      verifiedBy: terisi(row.verified_by),
      verifiedByName: terisi(row.verified_by_name),
      verifiedAt: terisi(row.verified_at),
      note: terisi(row.note),
      createdAt: teksWajib(row.created_at),
      eviden: eviden.filter(({ historyId }) => historyId === id),
    };
  });
  return { count: history.length, history };
}

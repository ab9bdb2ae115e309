import { IN_JSON_LIST } from '@/shared/db/sql';
import { getDb } from '@/shared/db/sqlite';
import { log } from '@/shared/monitoring/log';
import { tunggu } from '@/shared/util/tunggu';

import type { FotoGroup, LaporanType } from '../jenis';
import type { FotoUploadQueueRow } from './baris';
import { deleteRows } from './buang';

export interface FotoEviden {
  group: FotoGroup;
  hash: string;
  /** The file from which screens show it. */
  uri?: string;
}

interface HasilBuangEviden {
  /** How many photos won't be sent. */
  dibuang: number;
  /** The photos that were delivered already, which the server has to delete. */
  sudahTerunggah: { group: FotoGroup; url: string }[];
}

const TUNGGU_KIRIMAN_MS = 5000;
const JEDA_MS = 250;

type Baris = Pick<FotoUploadQueueRow, 'id' | 'status'> & FotoEviden;

/** Reads the rows of these photos. Those that should rather stay come first: the files of kept photos, then delivered ones. */
function bacaEviden(
  laporanType: LaporanType,
  laporanId: string,
  foto: readonly FotoEviden[],
  kecuali: readonly FotoEviden[],
): Promise<Baris[]> {
  return getDb().all<Baris>(
    `SELECT id, status, foto_group AS "group", foto_hash AS hash FROM foto_upload_queue
     WHERE resource = ? AND resource_client_id = ? AND (foto_group, foto_hash) IN (
       SELECT json_extract(value, '$.group'), json_extract(value, '$.hash') FROM json_each(?)
     )
     ORDER BY local_path IN (SELECT json_extract(value, '$.uri') FROM json_each(?)) DESC, status = 'success' DESC, rowid`,
    [laporanType, laporanId, JSON.stringify(foto), JSON.stringify(kecuali)],
  );
}

/**
 * Reads photos once none of them is being uploaded any more: such a photo is on the server in a moment. Waits some seconds at
 * most.
 */
export async function setelahKiriman<Row extends Pick<FotoUploadQueueRow, 'status'>>(
  baca: () => Promise<Row[]>,
): Promise<Row[]> {
  let rows = await baca();
  for (let ms = 0; ms < TUNGGU_KIRIMAN_MS && rows.some(({ status }) => status === 'in_progress'); ms += JEDA_MS) {
    await tunggu(JEDA_MS);
    rows = await baca();
  }
  return rows;
}

/** Leaves out one row for each photo that stays, because the same picture may be in a report twice. */
function tanpaYangTetap(rows: readonly Baris[], tetap: readonly FotoEviden[]): Baris[] {
  const sisa = [...tetap];
  return rows.filter(({ group, hash }) => {
    const nomor = sisa.findIndex((foto) => foto.group === group && foto.hash === hash);
    if (nomor >= 0) sisa.splice(nomor, 1);
    return nomor < 0;
  });
}

/**
 * Finds the rows of evidence that was taken out of a report, and changes nothing: an edit gives their ids to its save.
 * `kecuali` are the photos that are still in the report.
 */
export async function pilihFotoEviden(
  laporanType: LaporanType,
  laporanId: string,
  foto: readonly FotoEviden[],
  { kecuali = [] }: { kecuali?: readonly FotoEviden[] } = {},
): Promise<{ ids: string[] } & Pick<HasilBuangEviden, 'sudahTerunggah'>> {
  if (foto.length === 0) return { ids: [], sudahTerunggah: [] };
  const rows = await setelahKiriman(() => bacaEviden(laporanType, laporanId, foto, kecuali));
  const ids = tanpaYangTetap(rows, kecuali).map(({ id }) => id);
  const sudahTerunggah = await getDb().all<{ group: FotoGroup; url: string }>(
    `SELECT foto_group AS "group", server_url AS url FROM foto_upload_queue WHERE server_url <> '' AND id ${IN_JSON_LIST}`,
    [JSON.stringify(ids)],
  );
  return { ids, sudahTerunggah };
}

/** Finds such rows and deletes those that the server doesn't have, at once. @public The app itself doesn't call it. */
export async function buangFotoEviden(...pilihan: Parameters<typeof pilihFotoEviden>): Promise<HasilBuangEviden> {
  const { ids, sudahTerunggah } = await pilihFotoEviden(...pilihan);
  const dibuang = await deleteRows(`status <> 'success' AND id ${IN_JSON_LIST}`, [JSON.stringify(ids)]);
  if (dibuang > 0) log.info('foto eviden antrean yang dihapus petugas dibuang', { n: dibuang, laporanId: pilihan[1] });
  return { dibuang, sudahTerunggah };
}

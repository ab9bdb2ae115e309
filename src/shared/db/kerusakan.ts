import type { Statements } from '@/platform/database/types';
import { keyValueStore } from '@/platform/key-value';
import { TEXTS_LOST } from '@/platform/key-value/types';
import { log } from '@/shared/monitoring/log';
import { DAY_MS } from '@/shared/util/durasi';

import { bacaSimpananTeks, tulisSimpananTeks } from './simpanan-teks';

/** The tables with what only this phone knows. All else can be downloaded again. */
export const HANYA_DI_HP = ['mutation_queue', 'foto_upload_queue', 'laporan_terkirim', 'simpanan_teks', 'sync_status'];

/** Notes when some of it was lost, and that the user has yet to hear of it. */
const KUNCI = 'dorirur.kerusakan';
const KUNCI_KABAR = 'dorirur.kerusakan.kabar';
const SALINAN_DISIMPAN_MS = 30 * DAY_MS;

let kabari = () => {};
/** Whom to call when unsent work may have been lost while the app runs. */
export const setKerusakanHandler = (handler: () => void) => void (kabari = handler);

/** A photo waits for its edit. If that is lost, the photo still goes, or it would wait for ever. */
const LEPAS_DARI_EDIT_HILANG = `UPDATE foto_upload_queue SET added_by_mutation = NULL
  WHERE added_by_mutation NOT IN (SELECT id FROM mutation_queue)`;

/** Notes whether a damage of the database may have cost unsent work. */
export async function catatKerusakan(db: Statements, { isWhole }: { isWhole: boolean }): Promise<void> {
  log.warn('[db] berkas rusak diganti', { isWhole });
  if (isWhole) return;
  await db.run(LEPAS_DARI_EDIT_HILANG);
  for (const kunci of [KUNCI, KUNCI_KABAR]) await tulisSimpananTeks(db, kunci, String(Date.now()));
  kabari();
}

/** Whether the user has yet to hear that unsent work or drafts may be missing. */
export const adaKabarKerusakan = async (db: Statements) =>
  (await bacaSimpananTeks(db, [KUNCI_KABAR])).size > 0 || (await keyValueStore.get(TEXTS_LOST)) !== null;

export async function kabarKerusakanDibaca(db: Statements): Promise<void> {
  await db.run('DELETE FROM simpanan_teks WHERE kunci = ?', [KUNCI_KABAR]);
  await keyValueStore.remove(TEXTS_LOST);
}

/** Whether the copies of photos may still be the only trace of lost work. */
export async function baruRusak(db: Statements, now: number): Promise<boolean> {
  const waktu = Number((await bacaSimpananTeks(db, [KUNCI])).get(KUNCI) ?? 0);
  return now < waktu + SALINAN_DISIMPAN_MS;
}

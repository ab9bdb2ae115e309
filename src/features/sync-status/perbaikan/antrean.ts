import type { Statements } from '@/platform/database/types';
import { getDb } from '@/shared/db/sqlite';
import { giveUpFotosOfDeleted } from '@/shared/foto-queue/queue/buang';
import { countFotosOf } from '@/shared/foto-queue/queue/hitung';
import { emitRecordChanged } from '@/shared/mutation-queue/acara';
import { catatanFitur, type CatatanFitur } from '@/shared/mutation-queue/catatan-fitur';
import { setsFields } from '@/shared/mutation-queue/isian';
import { getMutation, getMutationsOfRecord } from '@/shared/mutation-queue/queue/baca';
import { dropReplaced } from '@/shared/mutation-queue/queue/digantikan';
import { retryNow } from '@/shared/mutation-queue/queue/enqueue';
import { DROPPED_ON_PHONE, droppedAfter } from '@/shared/mutation-queue/queue/hasil';
import { ageLaterEdits } from '@/shared/mutation-queue/queue/isi-baru';
import { takeBack } from '@/shared/mutation-queue/queue/tarik';
import {
  ACCEPTED,
  createsRecord,
  isEditType,
  isRefusedOutright,
  isStatusMove,
  mayBeApplied,
  REFUSED,
  UNSETTLED,
  type MutationQueueRow,
} from '@/shared/mutation-queue/row';
import { deletePhotos } from '@/shared/offline/pinned-photos';
import { discardUnsent } from '@/shared/sync/discard-unsent';
import { buangTandaTerima } from '@/shared/sync/tanda-terima';

function kabarkan({ resource_type, resource_id }: MutationQueueRow): void {
  emitRecordChanged({ resourceType: resource_type, resourceId: resource_id, where: 'outbox' });
}

const batalDiHp = ({ last_error }: MutationQueueRow) => last_error?.startsWith(DROPPED_ON_PHONE) ?? false;

function batalKarena(row: MutationQueueRow, sebab: MutationQueueRow): boolean {
  return row.status === 'dropped' && row.user_id === sebab.user_id && row.last_error === droppedAfter(sebab.type);
}

/** Refused by the server itself, and not dropped with another change. */
const ditolakSendiri = (row: MutationQueueRow) => REFUSED.includes(row.status) && !batalDiHp(row);

/**
 * Of a record's refused changes, those that go again with the one at this place, in their order. Status moves go only when all
 * refused edits before them go too: the approver would otherwise miss what the officer saw when he submitted.
 */
function yangDiulang(ditolak: readonly MutationQueueRow[], tempat: number): MutationQueueRow[] {
  const row = ditolak[tempat]!;
  const sebab = ditolak.slice(0, tempat).filter((satu) => ditolakSendiri(satu) && batalKarena(row, satu));
  const awal = sebab[0] ?? row;
  let editTertinggal = false;
  return ditolak.filter((satu) => {
    if (satu === awal || sebab.includes(satu)) return true;
    if (isEditType(satu.type) && ditolakSendiri(satu)) editTertinggal = true;
    const isSesudah = ditolak.indexOf(satu) > ditolak.indexOf(awal);
    return isSesudah && batalKarena(satu, awal) && !(editTertinggal && isStatusMove(satu.type));
  });
}

/**
 * Whether a retry of an earlier change would undo this one. When only its answer was lost, the server takes its next delivery
 * for a repeat and doesn't apply it again.
 */
const sudahBerlaku = (row: MutationQueueRow) =>
  row.status === ACCEPTED || (UNSETTLED.includes(row.status) && setsFields(row.type) && mayBeApplied(row));

/** Within a transaction, what `ulangiMutasi` does. */
async function ulangiBersama(tx: Statements, row: MutationQueueRow): Promise<void> {
  const bacaRekaman = async () =>
    (await getMutationsOfRecord(row.resource_type, row.resource_id, tx)).filter(
      ({ user_id }) => user_id === row.user_id,
    );
  await dropReplaced(tx, (await bacaRekaman()).filter(sudahBerlaku));
  const ditolak = (await bacaRekaman()).filter(({ status }) => REFUSED.includes(status));
  const tempat = ditolak.findIndex(({ id }) => id === row.id);
  // Later changes may have replaced all of it.
  if (tempat < 0) return;
  const [awal, ...lanjutan] = yangDiulang(ditolak, tempat);
  await retryNow(
    awal!.id,
    lanjutan.map(({ id }) => id),
    tx,
  );
}

/**
 * Sends a refused change again, with the later ones that were dropped because of it. Without them a report would arrive as
 * a draft that no approver sees. The retry of such a later one starts at the refused change too: alone it would submit a
 * report without its edit, or be told that the report doesn't exist. It is one transaction, because the answer to a batch
 * that is on its way may give up more of them, and these would then stay behind. A feature that has registered rules of its
 * own for this is asked first.
 */
export async function ulangiMutasi(id: string): Promise<void> {
  const awal = await getMutation(id);
  if (!awal || !REFUSED.includes(awal.status)) return;
  if (await catatanFitur(awal.resource_type)?.ulangi?.(awal)) return kabarkan(awal);
  const row = await getDb().transaction(async (tx) => {
    const ditolak = await getMutation(id, tx);
    if (!ditolak || !REFUSED.includes(ditolak.status)) return null;
    await ulangiBersama(tx, ditolak);
    return ditolak;
  });
  if (row) kabarkan(row);
}

/** Whether the record is nowhere once this change is deleted: the server has answered so, or never got the create. */
function rekamanHilang(row: MutationQueueRow): boolean {
  if (createsRecord(row.type)) return !mayBeApplied(row);
  return isRefusedOutright(row) && row.error_category === 'deleted_record' && !batalDiHp(row);
}

/** How many photos will never arrive once these changes are deleted. */
export async function hitungFotoIkutBatal(ids: readonly string[]): Promise<number> {
  const rows = await Promise.all(ids.map((id) => getMutation(id)));
  const laporanIds = rows.flatMap((row) => (row && createsRecord(row.type) ? row.resource_id : []));
  return countFotosOf({ editIds: [...ids], laporanIds });
}

/**
 * The later changes that make no sense without this one. Of a new record, all: the server would refuse them, one after the other. Of
 * an edit, the status changes up to the next edit: alone, they would hand the approver the same report that was rejected. What
 * follows a patrol has rules of its own.
 */
async function ikutTerhapus(row: MutationQueueRow, db?: Statements): Promise<MutationQueueRow[]> {
  const isBaru = createsRecord(row.type) && row.type !== 'inspeksi_rutin.mulai';
  if (!isBaru && !isEditType(row.type)) return [];
  const rekaman = await getMutationsOfRecord(row.resource_type, row.resource_id, db);
  const milik = rekaman.filter(({ user_id }) => user_id === row.user_id);
  const sesudah = milik.slice(milik.findIndex(({ id }) => id === row.id) + 1);
  const editBerikut = isBaru ? -1 : sesudah.findIndex(({ type }) => isEditType(type));
  return sesudah
    .slice(0, editBerikut < 0 ? undefined : editBerikut)
    .filter(({ type, status }) => (isBaru || isStatusMove(type)) && status !== ACCEPTED);
}

/** Whether deleting these changes also deletes status changes that aren't among them. */
export async function adaLangkahIkutBatal(ids: readonly string[]): Promise<boolean> {
  const rows = await Promise.all(ids.map((id) => getMutation(id)));
  const langkah = await Promise.all(rows.filter((row) => row !== null).map((row) => ikutTerhapus(row)));
  return langkah.flat().some(({ id, type }) => isStatusMove(type) && !ids.includes(id));
}

/** Whether the server may have applied one of these changes, although no answer says so. */
export async function mungkinSudahSampai(ids: readonly string[]): Promise<boolean> {
  const rows = await Promise.all(ids.map((id) => getMutation(id)));
  return rows.some((row) => row && mayBeApplied(row));
}

/** Deletes a change in one transaction with all that depends on it. Returns what is left to do after the commit. */
function hapusDalamTransaksi(id: string, catatan: CatatanFitur | undefined) {
  return getDb().transaction(async (tx) => {
    const row = await getMutation(id, tx);
    // The server may have accepted it while the user was still being asked.
    if (!row || row.status === ACCEPTED) return null;
    const rows = [row, ...(await ikutTerhapus(row, tx))];
    const perbarui = await catatan?.keluarkan(tx, rows);
    if (isEditType(row.type)) await ageLaterEdits(tx, row);
    const salinan = await takeBack(tx, rows);
    const sisa = await getMutationsOfRecord(row.resource_type, row.resource_id, tx);
    if (rekamanHilang(row) && !sisa.some(({ type }) => createsRecord(type))) {
      await giveUpFotosOfDeleted(row.resource_id, tx);
      if (createsRecord(row.type)) await buangTandaTerima(tx, row.resource_id);
    }
    return { row, salinan, perbarui };
  });
}

/**
 * Deletes a change without sending it, together with the later ones that depend on it. The phone's copy of the record
 * then shows it as it was before. When that leaves a report which the server doesn't have and never will, its photos are
 * marked as orphans: they would otherwise be uploaded and refused for ever. False when there was nothing left to delete.
 */
export async function hapusMutasi(id: string): Promise<boolean> {
  const awal = await getMutation(id);
  if (!awal) return false;
  const catatan = catatanFitur(awal.resource_type);
  const hapus = () =>
    discardUnsent(async () => {
      const terhapus = await hapusDalamTransaksi(id, catatan);
      if (!terhapus) return false;
      terhapus.perbarui?.();
      await deletePhotos(terhapus.salinan).catch(() => {});
      kabarkan(terhapus.row);
      return true;
    });
  return catatan ? catatan.dalamGiliran(hapus) : hapus();
}

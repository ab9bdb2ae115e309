import { apiClient } from '@/shared/api/client';
import { getDb } from '@/shared/db/sqlite';
import { countShownUndelivered } from '@/shared/foto-queue/queue/hitung';
import { failureText, log } from '@/shared/monitoring/log';
import { emitRecordChanged } from '@/shared/mutation-queue/acara';
import { getMutation, getMutations } from '@/shared/mutation-queue/queue/baca';
import { enqueueMutation, type MutationInput } from '@/shared/mutation-queue/queue/enqueue';
import { removeMutations } from '@/shared/mutation-queue/queue/rekaman';
import { takeBack } from '@/shared/mutation-queue/queue/tarik';
import { ON_ITS_WAY, REFUSED, type MutationQueueRow } from '@/shared/mutation-queue/row';
import { awaitMutationSettled, MutationRejectedError } from '@/shared/mutation-queue/settle';
import { ubahSalinan } from '@/shared/offline/offline-cache';
import { deletePhotos } from '@/shared/offline/pinned-photos';
import { endpointForKind } from '@/shared/offline/server-record';
import { isTemuan, type LaporanModul, type Sasaran } from '@/shared/schemas/modul';
import { discardUnsent } from '@/shared/sync/discard-unsent';
import type { PlainObject } from '@/shared/util/json';

import {
  deriveWorkflowAction,
  isOfflineCapableAction,
  STANDARD_ACTION_TARGET,
  tujuanTarikKembali,
  type LaporanAction,
  type LaporanStatus,
  type WorkflowAction,
} from './alur';
import { OnlineRequiredError } from './online';
import { kirimPutusan } from './putusan';

export interface LaporanActionResult {
  /** "applied": the server has the change. "queued": it waits in the outbox. */
  outcome: 'applied' | 'queued';
  /** Absent for a change that went straight to the server. */
  queueId?: string;
}

interface Langkah extends Sasaran {
  /** The status that the user saw. */
  from?: string | null;
  /** The `updatedAt` of the report that the user saw. It tells whether a verdict without an answer has arrived. */
  versi?: unknown;
  /** The data that the user saw in a request for the substation register. */
  isi?: PlainObject;
  note?: string | null;
  /** Answers as soon as the change is queued, without waiting for the server. */
  noWait?: boolean;
}

interface PindahStatus extends Langkah {
  targetStatus: LaporanStatus;
  /** By default the action is derived from the two statuses. */
  action?: WorkflowAction;
  /** Fields of a finding that go to the server together with its status. */
  patchFields?: object;
}

const aksiDari = ({ action, from, targetStatus }: PindahStatus) =>
  action ?? deriveWorkflowAction({ from, target: targetStatus });

function mutasiStatus(pindah: PindahStatus): MutationInput {
  const { modul, laporanId, targetStatus, from, note = null } = pindah;
  return {
    type: `${modul}.workflow_transition`,
    resourceType: modul,
    resourceId: laporanId,
    // The server takes the id of a finding under a name of its own, so both names are always sent.
    payload: {
      laporanId,
      temuanId: laporanId,
      targetStatus,
      action: aksiDari(pindah),
      note,
      ...(from && { expectedFrom: from }),
    },
    optimisticSnapshot: { status: targetStatus },
  };
}

/**
 * The note of a submission that leaves ahead of new photos. It stays true once they have arrived, since nothing tells the approver's
 * phone of that.
 */
export const ADA_FOTO_BARU = 'Ada foto baru. Bila belum terlihat, fotonya belum sampai.';

/** The note of a submission that brings no photo along: those of earlier edits may still be on this phone. */
export async function catatanFotoMenyusul(laporanId: string): Promise<string | null> {
  const jumlah = await countShownUndelivered([laporanId]).catch(() => 0);
  return jumlah > 0 ? ADA_FOTO_BARU : null;
}

/** Makes the status change that a save queues behind itself. It submits a draft, or from any other status a revision. */
export function mutasiAjukan(
  modul: LaporanModul,
  laporanId: string,
  from: string,
  { note }: Pick<Langkah, 'note'> = {},
): MutationInput {
  return mutasiStatus({
    modul,
    laporanId,
    from,
    note,
    targetStatus: from.toUpperCase() === 'DRAFT' ? 'PENDING' : 'REVISION',
  });
}

interface Menunggu {
  noWait?: boolean;
  /** Takes the refused change back. Returns false when it is on its way once more. */
  batalkan: () => Promise<boolean>;
}

/**
 * While online, waits some seconds for the server's verdict on a queued change. When that is a refusal, it takes the change
 * back and rejects: what the user was told has failed must neither go later nor hold up what he does next.
 */
export async function tungguAtauBatalkan(
  queueId: string,
  { noWait = false, batalkan }: Menunggu,
): Promise<LaporanActionResult> {
  try {
    const { outcome } = await awaitMutationSettled(queueId, { wait: !noWait });
    return { outcome: outcome === 'applied' ? 'applied' : 'queued', queueId };
  } catch (failure) {
    if (!(failure instanceof MutationRejectedError)) throw failure;
    // Without `discardUnsent` the banner would take the emptied outbox for a delivery.
    const dibatalkan = await discardUnsent(batalkan).catch((err: unknown) => {
      log.warn('perubahan yang ditolak tidak bisa ditarik dari outbox', { queueId, err: failureText(err) });
      // After a conflict the row that stays goes again by itself, so the user must not be told that it failed.
      return failure.settleStatus !== 'conflict';
    });
    if (dibatalkan) throw failure;
    return { outcome: 'queued', queueId };
  }
}

async function tarikLangkah(queueId: string, berikutnya: readonly string[]): Promise<boolean> {
  const ditarik = await getDb().transaction(async (tx) => {
    const row = await getMutation(queueId, tx);
    if (!row || !REFUSED.includes(row.status)) return null;
    await removeMutations(tx, berikutnya);
    return { row, salinan: await takeBack(tx, [row]) };
  });
  if (!ditarik) return false;
  await deletePhotos(ditarik.salinan).catch(() => {});
  const { resource_type: resourceType, resource_id: resourceId } = ditarik.row;
  emitRecordChanged({ resourceType, resourceId, where: 'outbox' });
  return true;
}

interface Tunggu extends Pick<Langkah, 'noWait'> {
  /** The changes that were queued behind it and make no sense without it. */
  berikutnya?: readonly string[];
}

/** Waits for the verdict on a queued change. One that is refused meanwhile leaves no trace on the phone. */
export const tungguLangkah = (queueId: string, { noWait, berikutnya = [] }: Tunggu = {}) =>
  tungguAtauBatalkan(queueId, { noWait, batalkan: () => tarikLangkah(queueId, berikutnya) });

/**
 * Lets the user's own waiting changes of a record go before what is sent straight to the server. They would come to a
 * record that has changed since, and be refused. `mana` says for which of them it waits; by default for all.
 */
export async function dahulukanAntrean(
  { modul, laporanId }: Sasaran,
  mana: (row: MutationQueueRow) => boolean = () => true,
): Promise<void> {
  const rows = await getMutations({ resourceType: modul, resourceId: laporanId, status: ON_ITS_WAY }).catch(() => []);
  const terakhir = rows.filter(mana).at(-1);
  if (!terakhir || (await awaitMutationSettled(terakhir.id)).outcome === 'applied') return;
  throw new OnlineRequiredError(
    'Perubahan laporan belum terkirim ke server. Tunggu sampai tersinkron, lalu coba lagi.',
  );
}

/** Shows a verdict in the copies of its record: the signal may go before that is read again. Never fails. */
async function catatPutusan({ modul, laporanId, targetStatus }: PindahStatus): Promise<void> {
  await ubahSalinan(Date.now(), [[modul, laporanId, () => ({ status: targetStatus })]]).catch((err: unknown) =>
    log.warn('salinan gagal mengikuti putusan', { modul, laporanId, err: failureText(err) }),
  );
}

async function kirimLangsung(pindah: PindahStatus): Promise<LaporanActionResult> {
  const { modul, laporanId, targetStatus, note, patchFields, versi, isi } = pindah;
  const path = endpointForKind(modul, laporanId);
  const catatan = note ? { note } : {};
  await dahulukanAntrean(pindah);
  const aksi = aksiDari(pindah);
  await kirimPutusan({ modul, laporanId, aksi, targetStatus, note, versi, isi }, (pilihan) =>
    isTemuan(modul)
      ? apiClient.patch(path, { status: targetStatus, ...catatan, ...patchFields }, pilihan)
      : apiClient.patch(`${path}/status`, { action: aksi, ...catatan }, pilihan),
  );
  log.info('transisi approval terkirim', { modul, laporanId, targetStatus });
  await catatPutusan(pindah);
  emitRecordChanged({ resourceType: modul, resourceId: laporanId, where: 'server', status: targetStatus });
  return { outcome: 'applied' };
}

/** Moves a record to a status: through the outbox when the move may wait, otherwise straight at the server. */
export async function runLaporanStatus(pindah: PindahStatus): Promise<LaporanActionResult> {
  const { modul, laporanId, targetStatus, from, patchFields, noWait } = pindah;
  const bisaMenunggu = isOfflineCapableAction(aksiDari(pindah));
  if (patchFields && (bisaMenunggu || !isTemuan(modul))) {
    throw new Error(
      `patchFields tidak didukung untuk ${modul} ${from ?? '?'} → ${targetStatus}; kirim perubahan kolom lewat editLaporan() secara terpisah.`,
    );
  }
  if (!bisaMenunggu) return kirimLangsung(pindah);
  const mengajukan = aksiDari(pindah).startsWith('submit');
  const note = pindah.note ?? (mengajukan ? await catatanFotoMenyusul(laporanId) : null);
  const queueId = await enqueueMutation(mutasiStatus({ ...pindah, note }));
  log.info('transisi masuk outbox', { modul, laporanId, targetStatus, queueId });
  return tungguLangkah(queueId, { noWait });
}

/** Runs an action of a report's screen. Only a withdrawal is sent by its name: the others follow from the statuses. */
export function runLaporanAction({
  action,
  ...langkah
}: Langkah & { action: LaporanAction }): Promise<LaporanActionResult> {
  if (action === 'withdraw') {
    const targetStatus = tujuanTarikKembali(langkah.from);
    return runLaporanStatus({
      ...langkah,
      action,
      targetStatus,
      from: targetStatus === 'REJECT' ? 'REVISION' : 'PENDING',
    });
  }
  const from = action === 'reopen' ? 'CLOSED' : langkah.from;
  return runLaporanStatus({ ...langkah, from, targetStatus: STANDARD_ACTION_TARGET[action] });
}

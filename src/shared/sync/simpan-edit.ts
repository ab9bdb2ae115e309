import { getDb } from '@/shared/db/sqlite';
import {
  markFollowing,
  markRemovedByEdit,
  undoFotoEdit,
  type FotoDibuang,
  type FotoEdit,
} from '@/shared/foto-queue/queue/edit';
import { removeCopies } from '@/shared/foto-queue/queue/salinan';
import { insertFoto } from '@/shared/foto-queue/queue/sisip';
import { emitRecordChanged } from '@/shared/mutation-queue/acara';
import { mergePendingEdit } from '@/shared/mutation-queue/gabung-edit';
import { afterMutationStored, insertMutation, type MutationInput } from '@/shared/mutation-queue/queue/enqueue';
import { isRecordRefused, isRefused, removeMutations } from '@/shared/mutation-queue/queue/rekaman';
import { unfold } from '@/shared/mutation-queue/queue/tarik';
import type { MutationQueueRow } from '@/shared/mutation-queue/row';
import { cacheIfMissing } from '@/shared/offline/offline-cache';

import { simpanPerubahan, type PerubahanDenganFoto } from './simpan-bersama';

/** A stored edit, with all that is needed to take it back. */
export interface EditTersimpan extends Pick<MutationInput, 'resourceType' | 'resourceId'> {
  queueId: string;
  lanjutanId: string | undefined;
  /** The waiting edit that this one was folded into, as it was before. */
  digabungKe: MutationQueueRow | null;
  foto: FotoEdit;
}

/** What an edit does with the photos of its report that are in the queue already. */
export interface FotoLama {
  buangFoto?: FotoDibuang;
  /**
   * The rows of waiting photos that the edit keeps, when its lists replace the server's. They go after it. When one of them
   * is sent before the save, it fails with a `FotoBerangkatError`.
   */
  fotoMenyusul?: readonly string[];
}

interface PerubahanEdit extends PerubahanDenganFoto, FotoLama {
  /** The record as its offline copies are to have it, should they be missing. */
  asli?: object;
}

/**
 * Stores an edit, its new photos, the removal of queued ones and the move that follows it: all of it, or nothing. The
 * photos go only once the server has accepted the edit. It is merged into an earlier edit that still waits.
 */
export async function simpanEdit(perubahan: PerubahanEdit): Promise<EditTersimpan> {
  const { lanjutan, buangFoto, fotoMenyusul = [], asli } = perubahan;
  const { resourceType, resourceId } = perubahan.mutation;
  const edit = await simpanPerubahan(perubahan, async (tx, { userId, mutation, fotos }) => {
    // A new report that was refused while its form was open has no copy, or it would pass for one that the server has.
    if (!(await isRecordRefused(tx, resourceId)))
      await cacheIfMissing(tx, userId, { kind: resourceType, resourceId, data: asli });
    const digabungKe = await mergePendingEdit(tx, mutation, userId);
    const queueId = digabungKe?.id ?? (await insertMutation(tx, mutation, userId));
    const lanjutanId = lanjutan && (await insertMutation(tx, lanjutan, userId));

    await markFollowing(tx, fotoMenyusul, queueId);
    const added: string[] = [];
    for (const foto of fotos) added.push(await insertFoto(tx, foto, { addedBy: queueId }));
    const removed = await markRemovedByEdit(tx, {
      ...buangFoto,
      laporanId: resourceId,
      mutationId: queueId,
      kecuali: added,
    });

    const foto = { mutationId: queueId, added, removed };
    return { resourceType, resourceId, queueId, lanjutanId, digabungKe, foto };
  });
  await afterMutationStored(edit.queueId);
  if (edit.lanjutanId) await afterMutationStored(edit.lanjutanId);
  return edit;
}

/**
 * Takes back a save whose edit the server has refused, so that its form can be saved again. What the phone has read of the
 * record since then stays. Returns false, and changes nothing, when the edit is on its way once more. Run it inside `discardUnsent`.
 */
export async function batalkanEdit(edit: EditTersimpan): Promise<boolean> {
  const { resourceType, resourceId, queueId, lanjutanId, digabungKe } = edit;
  const lanjutan = lanjutanId ? [lanjutanId] : [];
  const sisa = await getDb().transaction(async (tx) => {
    if (!(await isRefused(tx, queueId))) return null;
    // Before its row, since deleting that deletes the rows of its photos.
    const foto = await undoFotoEdit(tx, edit.foto);
    await removeMutations(tx, digabungKe ? lanjutan : [queueId, ...lanjutan]);
    if (digabungKe) await unfold(tx, digabungKe);
    return foto;
  });
  if (!sisa) return false;
  await removeCopies(sisa);
  emitRecordChanged({ resourceType, resourceId, where: 'outbox' });
  return true;
}

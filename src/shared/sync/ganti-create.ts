import { IN_JSON_LIST } from '@/shared/db/sql';
import type { LaporanType } from '@/shared/foto-queue/jenis';
import { removeCopies } from '@/shared/foto-queue/queue/salinan';
import { insertFoto, withQueuedFotos } from '@/shared/foto-queue/queue/sisip';
import { getMutationsOfRecord } from '@/shared/mutation-queue/queue/baca';
import { afterMutationStored, insertMutation, type MutationInput } from '@/shared/mutation-queue/queue/enqueue';
import { removeMutations } from '@/shared/mutation-queue/queue/rekaman';
import { createsRecord, isRefusedOutright, mayBeApplied, type MutationQueueRow } from '@/shared/mutation-queue/row';

import { dalamSatuTransaksi, type FotoPerubahan } from './simpan-bersama';
import { sudahDibuang } from './tanda-terima';

/** The server has the record, or may have it. Its create can't be written anew any more, and nothing was stored. */
export class SudahBerangkatError extends Error {
  override readonly name = 'SudahBerangkatError';

  constructor() {
    super('Data ini baru saja terkirim. Simpan sekali lagi.');
  }
}

/** The record was deleted on this phone before the server had it, and nothing was stored. */
export class SudahDihapusError extends Error {
  override readonly name = 'SudahDihapusError';

  constructor() {
    super('Data ini sudah dihapus dari HP setelah form ini dibuka, jadi tidak ada lagi yang bisa diubah.');
  }
}

/** Whether the server certainly lacks what this create brings: it waits and was never sent in vain, or it was refused. */
const bisaDiganti = (create: Pick<MutationQueueRow, 'status' | 'error_category'>): boolean =>
  isRefusedOutright(create) || (create.status === 'pending' && !mayBeApplied(create));

/** Among all changes of a record, the create that can still be written anew. Null when only an edit can follow it. */
export function createYangBisaDiganti(perubahan: readonly MutationQueueRow[]): MutationQueueRow | null {
  const create = perubahan.filter(({ type }) => createsRecord(type));
  return create.length > 0 && create.every(bisaDiganti) ? create.at(-1)! : null;
}

/** A photo of the queue that the new version keeps, and its place there. */
export interface FotoTetap {
  id: string;
  index: number;
}

export interface GantiCreate {
  /** The whole create, with the values of the edits that followed the old one. */
  mutation: MutationInput;
  laporanType: LaporanType;
  fotos: readonly FotoPerubahan[];
  fotoTetap: readonly FotoTetap[];
  /** Whose record it is. Without it, the signed-in user's. */
  userId?: string;
  draftId?: string | null;
}

/**
 * Puts a new version in the place of a record's waiting or refused create, its later edits and its photos: all of it, or
 * nothing. Throws a `SudahBerangkatError` when the server may have the record, and a `SudahDihapusError` when nobody has it any
 * more. Returns the new create's id.
 */
export async function gantiCreate({ mutation, laporanType, fotos, fotoTetap, ...milik }: GantiCreate): Promise<string> {
  const { resourceType, resourceId: laporanId } = mutation;
  // A photo that was taken out and picked again must not rely on the row that goes.
  const baru = fotos.map((foto) => ({ laporanType, laporanId, ...foto, barisSendiri: true }));
  const { id, terbuang } = await dalamSatuTransaksi({ fotos: baru, ...milik }, async (tx, { userId, fotos: siap }) => {
    const perubahan = await getMutationsOfRecord(resourceType, laporanId, tx);
    if (!createYangBisaDiganti(perubahan)) {
      const isDibuang = perubahan.length === 0 && (await sudahDibuang(tx, laporanId));
      throw isDibuang ? new SudahDihapusError() : new SudahBerangkatError();
    }
    for (const foto of fotoTetap) {
      // Deleting an edit would delete the photos that came with it.
      const sql = 'UPDATE foto_upload_queue SET photo_index = ?, added_by_mutation = NULL WHERE id = ?';
      const { changes } = await tx.run(sql, [foto.index, foto.id]);
      if (changes === 0) throw new Error('Foto di antrean baru saja berubah. Buka lagi formnya, lalu simpan.');
    }
    await removeMutations(
      tx,
      perubahan.map((satu) => satu.id),
    );

    const tetap = fotoTetap.map((foto) => foto.id);
    const dibuang = await tx.all<{ local_path: string }>(
      `DELETE FROM foto_upload_queue WHERE resource = ? AND resource_client_id = ? AND id NOT ${IN_JSON_LIST}
       RETURNING local_path`,
      [laporanType, laporanId, JSON.stringify(tetap)],
    );
    for (const foto of siap) await insertFoto(tx, foto);

    const optimisticSnapshot = withQueuedFotos(mutation.optimisticSnapshot, siap);
    return {
      id: await insertMutation(tx, { ...mutation, optimisticSnapshot }, userId),
      terbuang: dibuang.map(({ local_path }) => local_path),
    };
  });
  await removeCopies(terbuang);
  await afterMutationStored(id);
  return id;
}

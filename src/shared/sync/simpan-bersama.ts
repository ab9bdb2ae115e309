import type { Statements } from '@/platform/database/types';
import { getDb } from '@/shared/db/sqlite';
import type { LaporanType } from '@/shared/foto-queue/jenis';
import {
  discardPreparedFotos,
  insertFoto,
  prepareFoto,
  withQueuedFotos,
  type PreparedFoto,
} from '@/shared/foto-queue/queue/sisip';
import type { FotoEnqueueInput } from '@/shared/foto-queue/validasi';
import { failureMessage } from '@/shared/monitoring/log';
import {
  afterMutationStored,
  insertMutation,
  requireUserId,
  type MutationInput,
} from '@/shared/mutation-queue/queue/enqueue';

import { sisipkanTandaTerima, type TandaTerima } from './tanda-terima';

export type FotoPerubahan = Omit<FotoEnqueueInput, 'laporanType' | 'laporanId'>;

export interface PerubahanDenganFoto {
  mutation: MutationInput;
  /** A change of the same record that has to follow, such as the move that submits it. */
  lanjutan?: MutationInput;
  /** What the photo queue calls the record: its name isn't always that of the mutation. */
  laporanType: LaporanType;
  fotos: readonly FotoPerubahan[];
}

/** A photo couldn't be copied into the queue, most likely because the phone is full. */
export class FotoTidakTersimpanError extends Error {
  override readonly name = 'FotoTidakTersimpanError';

  constructor(
    /** Its place among the photos of the save. */
    readonly nomor: number,
    cause: unknown,
  ) {
    super(failureMessage(cause), { cause });
  }
}

/** What the transaction of a save works with. */
interface Siap {
  userId: string;
  /** Its snapshot points at the queue's copies of the photos. */
  mutation: MutationInput;
  fotos: readonly PreparedFoto[];
}

/** Copies the photos of a change, then runs its one transaction. When either fails, no copy is left. */
export async function dalamSatuTransaksi<Hasil>(
  { mutation, laporanType, fotos }: PerubahanDenganFoto,
  tulis: (tx: Statements, siap: Siap) => Promise<Hasil>,
): Promise<Hasil> {
  const userId = requireUserId();
  const salinan: PreparedFoto[] = [];
  try {
    for (const [nomor, foto] of fotos.entries()) {
      const input = { ...foto, laporanType, laporanId: mutation.resourceId };
      salinan.push(
        await prepareFoto(input, userId).catch((cause: unknown) => {
          throw new FotoTidakTersimpanError(nomor, cause);
        }),
      );
    }
    const optimisticSnapshot = withQueuedFotos(mutation.optimisticSnapshot, salinan);
    const siap = { userId, mutation: { ...mutation, optimisticSnapshot }, fotos: salinan };
    return await getDb().transaction((tx) => tulis(tx, siap));
  } catch (failure) {
    await discardPreparedFotos(salinan);
    throw failure;
  }
}

/**
 * Stores a change together with the photos of its record: all of it, or nothing when it fails. Returns the change's id.
 * With a receipt it does so only once for that record, and throws `SudahTerkirimError` ever after.
 */
export async function simpanBersama(perubahan: PerubahanDenganFoto & { tandaTerima?: TandaTerima }): Promise<string> {
  const { lanjutan, tandaTerima } = perubahan;
  const { id, lanjutanId } = await dalamSatuTransaksi(perubahan, async (tx, { userId, mutation, fotos }) => {
    if (tandaTerima) await sisipkanTandaTerima(tx, tandaTerima);
    for (const foto of fotos) await insertFoto(tx, foto);
    const id = await insertMutation(tx, mutation, userId);
    return { id, lanjutanId: lanjutan && (await insertMutation(tx, lanjutan, userId)) };
  });
  // This wakes the outbox's worker, which wakes the photo worker once the server has the record.
  await afterMutationStored(id);
  if (lanjutanId) await afterMutationStored(lanjutanId);
  return id;
}

import { getDb } from '@/shared/db/sqlite';
import type { LaporanType } from '@/shared/foto-queue/jenis';
import {
  discardPreparedFotos,
  withQueuedFotos,
  prepareFoto,
  insertFoto,
  type PreparedFoto,
} from '@/shared/foto-queue/queue/sisip';
import type { FotoEnqueueInput } from '@/shared/foto-queue/validasi';
import {
  requireUserId,
  afterMutationStored,
  insertMutation,
  type MutationInput,
} from '@/shared/mutation-queue/queue/enqueue';

interface PerubahanDenganFoto {
  mutation: MutationInput;
  /** What the photo queue calls the record: its name isn't always that of the mutation. */
  laporanType: LaporanType;
  fotos: readonly Omit<FotoEnqueueInput, 'laporanType' | 'laporanId'>[];
}

/**
 * Stores a change together with the photos of its record: all of it, or nothing when it fails. Returns the change's id.
 */
export async function simpanBersama({ mutation, laporanType, fotos }: PerubahanDenganFoto): Promise<string> {
  const userId = requireUserId();
  const siap: PreparedFoto[] = [];
  let id: string;
  try {
    for (const foto of fotos) {
      siap.push(await prepareFoto({ ...foto, laporanType, laporanId: mutation.resourceId }, userId));
    }
    const optimisticSnapshot = withQueuedFotos(mutation.optimisticSnapshot, siap);
    id = await getDb().transaction(async (tx) => {
      for (const foto of siap) await insertFoto(tx, foto);
      return insertMutation(tx, { ...mutation, optimisticSnapshot }, userId);
    });
  } catch (failure) {
    await discardPreparedFotos(siap);
    throw failure;
  }
  // Wakes the mutation worker, and that one the photos' as soon as the record is on the server.
  await afterMutationStored(id);
  return id;
}

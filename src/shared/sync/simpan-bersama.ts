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

type Rekaman = Pick<FotoEnqueueInput, 'laporanType' | 'laporanId'>;

/** A photo of a save. It belongs to the changed record, unless it names another one. */
export type FotoPerubahan = Omit<FotoEnqueueInput, keyof Rekaman> & Partial<Rekaman>;

export interface PerubahanDenganFoto {
  mutation: MutationInput;
  /** A change of the same record that has to follow, such as the move that submits it. */
  lanjutan?: MutationInput;
  /** What the photo queue calls the record: its name isn't always that of the mutation. A save without photos needs none. */
  laporanType?: LaporanType;
  fotos?: readonly FotoPerubahan[];
  /** Whose change it is. Without it, the signed-in user's. */
  userId?: string;
  draftId?: FotoBerpemilik['draftId'];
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

interface FotoBerpemilik {
  fotos: readonly FotoEnqueueInput[];
  /** A caller that awaits anything first passes the user that it began with. */
  userId?: string;
  /** What is kept of an edit's form while it is saved. From this transaction on, nobody is offered it any more. */
  draftId?: string | null;
}

/** What the transaction of a save works with. */
interface Siap {
  userId: string;
  /** In the order of the given photos. `withQueuedFotos` points a record at these copies. */
  fotos: readonly PreparedFoto[];
}

/** Copies the photos of a save, of one record or of several, then runs its one transaction. When either fails, no copy is left. */
export async function dalamSatuTransaksi<Hasil>(
  { fotos, userId = requireUserId(), draftId }: FotoBerpemilik,
  tulis: (tx: Statements, siap: Siap) => Promise<Hasil>,
): Promise<Hasil> {
  const salinan: PreparedFoto[] = [];
  try {
    for (const [nomor, foto] of fotos.entries()) {
      salinan.push(
        await prepareFoto(foto, userId).catch((cause: unknown) => {
          throw new FotoTidakTersimpanError(nomor, cause);
        }),
      );
    }
    return await getDb().transaction(async (tx) => {
      if (draftId) await sisipkanTandaTerima(tx, { laporanId: draftId, draftId });
      return tulis(tx, { userId, fotos: salinan });
    });
  } catch (failure) {
    await discardPreparedFotos(salinan);
    throw failure;
  }
}

/** Runs the one transaction of a change, whose snapshot then points at the queue's copies of the photos. */
export function simpanPerubahan<Hasil>(
  { mutation, laporanType, fotos = [], userId, draftId }: PerubahanDenganFoto,
  tulis: (tx: Statements, siap: Siap & { mutation: MutationInput }) => Promise<Hasil>,
): Promise<Hasil> {
  // `prepareFoto` refuses a photo that neither names its record's type nor gets one here.
  const milikRekaman = fotos.map(
    (foto) => ({ laporanType, laporanId: mutation.resourceId, ...foto }) as FotoEnqueueInput,
  );
  return dalamSatuTransaksi({ fotos: milikRekaman, userId, draftId }, (tx, siap) => {
    const optimisticSnapshot = withQueuedFotos(mutation.optimisticSnapshot, siap.fotos);
    const draft = mutation.draft && withQueuedFotos(mutation.draft, siap.fotos);
    return tulis(tx, { ...siap, mutation: { ...mutation, optimisticSnapshot, draft } });
  });
}

type PerubahanSekali = PerubahanDenganFoto & { tandaTerima?: TandaTerima };

/**
 * Stores a change together with the photos of its record: all of it, or nothing when it fails. Returns the ids of the change and of
 * the one that follows it. With a receipt it does so only once for that record, and throws `SudahTerkirimError` ever after.
 */
export async function simpanBersama(perubahan: PerubahanSekali): Promise<{ id: string; lanjutanId?: string }> {
  const { lanjutan, tandaTerima } = perubahan;
  const { id, lanjutanId } = await simpanPerubahan(perubahan, async (tx, { userId, mutation, fotos }) => {
    if (tandaTerima) await sisipkanTandaTerima(tx, tandaTerima);
    for (const foto of fotos) await insertFoto(tx, foto);
    const id = await insertMutation(tx, mutation, userId);
    return { id, lanjutanId: lanjutan && (await insertMutation(tx, lanjutan, userId)) };
  });
  // This wakes the outbox's worker, which wakes the photo worker once the server has the record.
  await afterMutationStored(id);
  if (lanjutanId) await afterMutationStored(lanjutanId);
  return { id, lanjutanId };
}

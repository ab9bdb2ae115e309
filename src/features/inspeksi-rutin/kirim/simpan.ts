import type { Statements } from '@/platform/database/types';
import type { Asal } from '@/shared/form/asal';
import { describeSaveFailure } from '@/shared/form/failure';
import { insertFoto, type PreparedFoto } from '@/shared/foto-queue/queue/sisip';
import type { FotoEnqueueInput } from '@/shared/foto-queue/validasi';
import { FOTO_GAGAL_DISIMPAN } from '@/shared/laporan/foto-kirim';
import { failureMessage, failureText, log } from '@/shared/monitoring/log';
import { afterMutationStored, insertMutation, type MutationInput } from '@/shared/mutation-queue/queue/enqueue';
import { insertPatrolRowBefore, type PatrolRow } from '@/shared/mutation-queue/queue/patroli';
import { discardUnsent } from '@/shared/sync/discard-unsent';
import { dalamSatuTransaksi, FotoTidakTersimpanError } from '@/shared/sync/simpan-bersama';

import type { SesiHp } from '../aturan/sesi';
import { giliranSesi, sesiDalamGiliran, simpanSesi, tampilkanSesi, useSesiInspeksi } from '../data/sesi';

/** The transaction of an act. */
export interface Penulisan {
  tx: Statements;
  /** Queues a change with the photos of its record, which go once the server has accepted it. Returns its id. */
  antre: (mutation: MutationInput) => Promise<string>;
  /** Queues a change without photos right before another one of the officer's patrols, or behind all of them. */
  antreSebelum: (mutation: MutationInput, berikut: PatrolRow | null) => Promise<void>;
  /** The queue's copies, for `withQueuedFotos`: the form's own files may be gone tomorrow. */
  fotos: readonly PreparedFoto[];
}

/** Of an open form: who has opened it, and what is kept of it while it is stored. */
export type PemilikIsian = Partial<Pick<Asal, 'userId' | 'draftId'>>;

export interface Tindakan<Hasil> {
  fotos?: readonly FotoEnqueueInput[];
  /** What the officer is told when the phone has no room for a photo. */
  pesanFoto?: (foto: FotoEnqueueInput) => string;
  draftId?: PemilikIsian['draftId'];
  /** The act deletes changes that were never sent. */
  membuang?: boolean;
  /** Writes the act, and gives the sessions after it. Without them they stay as they are. */
  tulis: (penulisan: Penulisan) => Promise<{ sesi?: SesiHp; hasil: Hasil }>;
}

type Rencana<Hasil> = (sesi: SesiHp) => Tindakan<Hasil> | Promise<Tindakan<Hasil>>;

/**
 * Does one act on an officer's patrols: its changes for the server, its photos and the sessions on the phone are stored
 * together, or not at all. `rencanakan` gets the sessions once nobody else is changing them, so only there it may test
 * whether a session still runs. No step waits for a timer, because the screen may go off right after the tap.
 */
export function simpanTindakan<Hasil>(userId: string, rencanakan: Rencana<Hasil>): Promise<Hasil> {
  return simpanIsian(userId, (sesi) => {
    if (useSesiInspeksi.getState().userId !== userId) {
      throw new Error('Akun sudah berganti. Masuk lagi dengan akun tadi lalu ulangi.');
    }
    return rencanakan(sesi);
  });
}

/** `simpanTindakan` for what a form holds: it is stored even if its officer has been signed out, since the form is gone then. */
export async function simpanIsian<Hasil>(userId: string, rencanakan: Rencana<Hasil>): Promise<Hasil> {
  const { antrean, hasil } = await giliranSesi(async () => {
    const sebelum = await sesiDalamGiliran(userId);
    const tindakan = await rencanakan(sebelum);
    const jalankan = () => tulisSemua(userId, sebelum, tindakan);
    return tindakan.membuang ? discardUnsent(jalankan) : jalankan();
  });
  for (const id of antrean) await afterMutationStored(id);
  return hasil;
}

async function tulisSemua<Hasil>(userId: string, sebelum: SesiHp, tindakan: Tindakan<Hasil>) {
  const { fotos = [], draftId, pesanFoto = () => FOTO_GAGAL_DISIMPAN, tulis } = tindakan;
  const antrean: string[] = [];
  try {
    const tersimpan = await dalamSatuTransaksi({ fotos, userId, draftId }, async (tx, siap) => {
      async function antre(mutation: MutationInput): Promise<string> {
        const id = await insertMutation(tx, mutation, userId);
        const milik = siap.fotos.filter(({ row }) => row.resource_client_id === mutation.resourceId);
        for (const foto of milik) await insertFoto(tx, foto, { addedBy: id });
        antrean.push(id);
        return id;
      }
      async function antreSebelum(mutation: MutationInput, berikut: PatrolRow | null): Promise<void> {
        if (!berikut) return void (await antre(mutation));
        const { type, resourceType, resourceId, payload, clientActionAt = Date.now() } = mutation;
        const isi = { type, resource_type: resourceType, resource_id: resourceId, payload: JSON.stringify(payload) };
        antrean.push(await insertPatrolRowBefore(tx, userId, { ...isi, client_action_at: clientActionAt }, berikut));
      }
      const { sesi = sebelum, hasil } = await tulis({ tx, antre, antreSebelum, fotos: siap.fotos });
      return { sesi: sesi === sebelum ? sebelum : await simpanSesi(tx, userId, sesi, sebelum), hasil };
    });
    tampilkanSesi(userId, tersimpan.sesi);
    return { antrean, hasil: tersimpan.hasil };
  } catch (failure) {
    if (!(failure instanceof FotoTidakTersimpanError)) throw jelaskan(failure);
    const foto = fotos[failure.nomor]!;
    const { laporanId: id, group } = foto;
    log.warn('[inspeksi-rutin] foto hasil gagal masuk antrean — hasil tidak disimpan', {
      id,
      group,
      err: failureText(failure),
    });
    throw new Error(pesanFoto(foto), { cause: failure });
  }
}

/** Names the full phone in words that tell the officer what to do. Any other failure stays as it is. */
function jelaskan(failure: unknown): unknown {
  const pesan = describeSaveFailure(failure, failureMessage);
  return pesan === failureMessage(failure) ? failure : new Error(pesan, { cause: failure });
}

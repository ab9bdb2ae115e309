import type { LaporanType } from '@/shared/foto-queue/jenis';
import { failureText, log } from '@/shared/monitoring/log';
import { getShownChanges } from '@/shared/mutation-queue/queue/rekaman';
import { MutationRejectedError } from '@/shared/mutation-queue/settle';
import { discardUnsent } from '@/shared/sync/discard-unsent';
import { batalkanEdit, simpanEdit, type EditTersimpan, type FotoLama } from '@/shared/sync/simpan-edit';

import { mutasiAjukan, tungguHasil, type LaporanActionResult } from './aksi';
import { denganSemuaFoto, untukAntrean, type FotoRef } from './foto-kirim';
import type { KolomLaporan, SnapshotLaporan } from './kolom';
import { FOTO_QUEUE_RESOURCE, type LaporanModul, type Sasaran } from './modul';
import { versiUntukEdit } from './versi';

export interface EditLaporan<Modul extends LaporanModul = LaporanModul> extends Sasaran, FotoLama {
  modul: Modul;
  /** The record that the form was filled from, as `useOfflineFirst` gave it. The server is told its version. */
  asli?: object;
  changes: KolomLaporan<Modul>;
  children?: object;
  items?: readonly object[];
  /** What screens show over the record while the edit waits; by default `changes`. Edited children must be in it. */
  optimisticSnapshot?: SnapshotLaporan<Modul>;
  /** The new photos. */
  refs?: readonly FotoRef[];
  /** Submits the report behind the edit, from this status. */
  ajukanDari?: string;
  noWait?: boolean;
}

export interface HasilEdit extends LaporanActionResult {
  /** The submission's row, for `tungguHasil`. */
  ajukanId?: string;
}

async function versiKlien({ modul, laporanId, asli }: EditLaporan): Promise<string | undefined> {
  const perubahan = await getShownChanges({ resourceType: modul, resourceId: laporanId });
  const updatedAt = versiUntukEdit(asli, perubahan);
  if (asli && !updatedAt) log.info('versi klien tidak dikirim — ada perubahan dari HP ini', { modul, laporanId });
  return updatedAt;
}

async function antrekan<Modul extends LaporanModul>(edit: EditLaporan<Modul>): Promise<EditTersimpan> {
  const { modul, laporanId, changes, children, items, optimisticSnapshot = changes, ajukanDari } = edit;
  const updatedAt = await versiKlien(edit);
  const payload = {
    laporanId,
    temuanId: laporanId,
    changes,
    // Missing values are left out. An `undefined` would overwrite the value of a waiting edit that this one is merged into.
    ...(updatedAt && { updatedAt }),
    ...(children && { children }),
    ...(items && { items }),
  };
  return denganSemuaFoto(edit.refs ?? [], (refs) =>
    simpanEdit({
      mutation: { type: `${modul}.edit`, resourceType: modul, resourceId: laporanId, payload, optimisticSnapshot },
      lanjutan: ajukanDari ? mutasiAjukan(modul, laporanId, ajukanDari) : undefined,
      // The requests for substations have no photos in the queue, which would refuse their type.
      laporanType: FOTO_QUEUE_RESOURCE[modul] as LaporanType,
      fotos: refs.map(untukAntrean),
      buangFoto: edit.buangFoto,
      fotoMenyusul: edit.fotoMenyusul,
    }),
  );
}

/**
 * Queues an edit with its photos and its submission, which stand or fall together. While online it waits some seconds
 * for the server. When that refuses the edit, the whole save is taken back and the refusal is thrown.
 */
export async function editLaporan<Modul extends LaporanModul>(edit: EditLaporan<Modul>): Promise<HasilEdit> {
  const { modul, laporanId, noWait } = edit;
  const tersimpan = await antrekan(edit);
  const { queueId, lanjutanId: ajukanId, digabungKe } = tersimpan;
  log.info('edit masuk outbox', { modul, laporanId, queueId, merged: digabungKe !== null });
  try {
    return { ...(await tungguHasil(queueId, { noWait })), ajukanId };
  } catch (failure) {
    if (!(failure instanceof MutationRejectedError)) throw failure;
    // Without `discardUnsent` the banner would take the emptied outbox for a delivery.
    const dibatalkan = await discardUnsent(() => batalkanEdit(tersimpan)).catch((err: unknown) => {
      // Its photos and its submission still wait for the refused row, so none of the save is sent alone. After a conflict
      // the row goes again by itself, and the form must not say that it failed.
      log.warn('edit yang ditolak tidak bisa ditarik dari outbox', { queueId, err: failureText(err) });
      return failure.settleStatus !== 'conflict';
    });
    if (dibatalkan) throw failure;
    return { outcome: 'queued', queueId, ajukanId };
  }
}

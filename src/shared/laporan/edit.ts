import type { LaporanType } from '@/shared/foto-queue/jenis';
import { log } from '@/shared/monitoring/log';
import { getShownChanges } from '@/shared/mutation-queue/queue/rekaman';
import { unwrapSnapshot } from '@/shared/offline/merge-pending';
import { batalkanEdit, simpanEdit, type EditTersimpan, type FotoLama } from '@/shared/sync/simpan-edit';

import { mutasiAjukan, tungguAtauBatalkan, type LaporanActionResult } from './aksi';
import { denganSemuaFoto, untukAntrean, type FotoRef } from './foto-kirim';
import type { KolomLaporan, LaporanOptimisticSnapshot } from './kolom';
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
  optimisticSnapshot?: LaporanOptimisticSnapshot<Modul>;
  /** The new photos. */
  refs?: readonly FotoRef[];
  /** Submits the report behind the edit, from this status. */
  ajukanDari?: string;
  noWait?: boolean;
}

export interface HasilEdit extends LaporanActionResult {
  /** The submission's row, for `tungguLangkah`. */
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
      versi: unwrapSnapshot(edit.asli)?.updatedAt,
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
  // When the edit can't be taken back, its photos and its submission still wait for it, so none of the save is sent alone.
  const hasil = await tungguAtauBatalkan(queueId, { noWait, batalkan: () => batalkanEdit(tersimpan) });
  return { ...hasil, ajukanId };
}

import { useAuth } from '@/shared/auth/store';
import type { LaporanType } from '@/shared/foto-queue/jenis';
import { getSemuaFotoAntrean } from '@/shared/foto-queue/queue/hitung';
import { log } from '@/shared/monitoring/log';
import { fieldsOf, withFields } from '@/shared/mutation-queue/isian';
import type { MutationInput } from '@/shared/mutation-queue/queue/enqueue';
import { getShownChanges } from '@/shared/mutation-queue/queue/rekaman';
import { isTerhubung } from '@/shared/network/net';
import { unwrapSnapshot } from '@/shared/offline/merge-pending';
import { resourceOfKind } from '@/shared/offline/server-record';
import type { LaporanModul, Sasaran } from '@/shared/schemas/modul';
import { batalkanEdit, simpanEdit, type EditTersimpan, type FotoLama } from '@/shared/sync/simpan-edit';
import type { PlainObject } from '@/shared/util/json';
import { objekAtauKosong } from '@/shared/util/nilai';
import { alwaysChanged, EVIDENCE, isDeletion, only } from '@/shared/versi/medan';

import { ADA_FOTO_BARU, catatanFotoMenyusul, mutasiAjukan, tungguAtauBatalkan, type LaporanActionResult } from './aksi';
import { denganSemuaFoto, untukAntrean, type FotoRef } from './foto-kirim';
import { gantiFotoSlot, keTempatSemula } from './foto-tersimpan';
import { adaJurusanBaru, hanyaPerubahan, yangDilihat } from './isian-rekaman';
import type { KolomLaporan, LaporanOptimisticSnapshot } from './kolom';
import { dariPerubahan, isCreate, masihMenunggu } from './lapisan';
import { pastikanBelumDibuang } from './sudah-dibuang';

export interface EditLaporan<Modul extends LaporanModul = LaporanModul> extends Sasaran, FotoLama {
  modul: Modul;
  /** Whose edit it is. Without it, the signed-in user's. */
  userId?: string;
  /** What is kept of its form while it is saved. */
  draftId?: string | null;
  /**
   * The record that the form was filled from, as `useOfflineFirst` gave it. The server is told its version, and the phone notes
   * what differs.
   */
  asli?: object;
  changes: KolomLaporan<Modul>;
  children?: object;
  items?: readonly object[];
  /** What screens show over the record while the edit waits; by default `changes`. Edited children must be in it. */
  optimisticSnapshot?: LaporanOptimisticSnapshot<Modul>;
  /**
   * The new photos. Those of a list come from `editGrup`, and a form with one slot for each group calls `editSlot`: a photo without
   * `knownUrls` replaces whatever the server has under its index, also what a colleague has added there.
   */
  refs?: readonly FotoRef[];
  /** Submits the report behind the edit, from this status. */
  ajukanDari?: string;
  noWait?: boolean;
}

export interface HasilEdit extends LaporanActionResult {
  /** The submission's row, for `tungguLangkah`. */
  ajukanId?: string;
}

/** Whether an edit adds, moves or removes photos of rows. They have their places in the lists that it sends. */
const menyentuhRincian = ({ refs = [], buangFoto }: EditLaporan) =>
  refs.some(({ parentChildTempId }) => parentChildTempId) || Boolean(buangFoto?.ids?.length);

/**
 * The fields whose rows get new photos that the edit itself doesn't send: those of a measurement's directions. Screens find
 * them only in these rows, also when no reading has changed.
 */
const barisBerfoto = ({ refs = [] }: EditLaporan) =>
  refs.some(({ parentChildId }) => parentChildId) ? { jurusan: null } : {};

/** What the phone notes of the record that the form was filled from: its version, and what its author saw and changed. */
function catatan(edit: EditLaporan, payload: PlainObject, snapshot: object) {
  const { modul, asli } = edit;
  if (!asli) return { payload, optimisticSnapshot: snapshot };
  const type = `${modul}.edit`;
  const isian = fieldsOf(type, payload);
  const tersentuh = alwaysChanged(Object.keys(isian)).filter((nama) => nama !== EVIDENCE || menyentuhRincian(edit));
  const laporan = objekAtauKosong(unwrapSnapshot(asli));
  const jurusanBerfoto = (edit.refs ?? []).map(({ parentChildId }) => parentChildId);
  if (adaJurusanBaru(jurusanBerfoto, laporan)) tersentuh.push('jurusan');
  const suntingan = { asli, isian, tersentuh };
  const seen = yangDilihat(suntingan);
  const { updatedAt } = laporan;
  const diubah = Object.keys(isian).filter((nama) => nama in seen || isDeletion(nama));
  return {
    payload: { ...withFields(type, payload, only(isian, diubah)), ...(updatedAt ? { updatedAt } : {}) },
    seen,
    // An old report may lack what the server asks for. Its author can't be held back for that: he hasn't touched it.
    rest: only(
      isian,
      Object.keys(isian).filter((nama) => !diubah.includes(nama) && isian[nama] !== ''),
    ),
    optimisticSnapshot: hanyaPerubahan(snapshot as PlainObject, suntingan, { ...seen, ...barisBerfoto(edit) }),
  };
}

/** Makes the change that an edit queues. Who queues it behind another change of the same record takes it from here. */
export function mutasiEdit<Modul extends LaporanModul>(edit: EditLaporan<Modul>): MutationInput {
  const { modul, laporanId, changes, children, items, optimisticSnapshot = changes } = edit;
  // Missing values are left out. An `undefined` would overwrite the value of a waiting edit that this one is merged into.
  const payload = { laporanId, temuanId: laporanId, changes, ...(children && { children }), ...(items && { items }) };
  const isi = catatan(edit, payload, optimisticSnapshot);
  return { type: `${modul}.edit`, resourceType: modul, resourceId: laporanId, ...isi };
}

/**
 * What the offline copies of an edited report are to hold, should they be missing. `asli` was shown with the changes that wait. As
 * long as the outbox has the report's create, it tells how that is without them.
 */
async function untukSalinan({ modul, laporanId, asli, userId = useAuth.getState().user?.id }: EditLaporan) {
  const perubahan = await getShownChanges({ resourceType: modul, resourceId: laporanId, userId });
  return dariPerubahan(perubahan.filter((satu) => isCreate(satu) || !masihMenunggu(satu))) ?? asli;
}

async function antrekan<Modul extends LaporanModul>(edit: EditLaporan<Modul>): Promise<EditTersimpan> {
  const { modul, laporanId, ajukanDari } = edit;
  const asli = edit.asli && (await untukSalinan(edit));
  // Without a photo of its own, it may still leave ahead of one that an earlier edit has added.
  const note = edit.refs?.length ? ADA_FOTO_BARU : ajukanDari ? await catatanFotoMenyusul(laporanId) : null;
  return denganSemuaFoto(keTempatSemula(edit.refs ?? []), (refs) =>
    simpanEdit({
      mutation: mutasiEdit(edit),
      lanjutan: ajukanDari ? mutasiAjukan(modul, laporanId, ajukanDari, { note }) : undefined,
      // The requests for substations have no photos in the queue, which would refuse their type.
      laporanType: resourceOfKind(modul) as LaporanType,
      fotos: refs.map(untukAntrean),
      buangFoto: edit.buangFoto,
      fotoMenyusul: edit.fotoMenyusul,
      asli,
      userId: edit.userId,
      draftId: edit.draftId,
    }),
  );
}

/**
 * Queues an edit with its photos and its submission, which stand or fall together. While online it waits some seconds
 * for the server. When that refuses the edit, the whole save is taken back and the refusal is thrown.
 */
export async function editLaporan<Modul extends LaporanModul>(edit: EditLaporan<Modul>): Promise<HasilEdit> {
  const { modul, laporanId, noWait } = edit;
  await pastikanBelumDibuang(edit, edit.asli);
  const tersimpan = await antrekan(edit);
  const { queueId, lanjutanId: ajukanId, digabungKe } = tersimpan;
  log.info('edit masuk outbox', { modul, laporanId, queueId, merged: digabungKe !== null });
  // When the edit can't be taken back, its photos and its submission still wait for it, so none of the save is sent alone.
  const hasil = await tungguAtauBatalkan(queueId, { noWait, batalkan: () => batalkanEdit(tersimpan) });
  return { ...hasil, ajukanId };
}

/** The same for a form that has one slot for each group of photos. */
export async function editSlot<Modul extends LaporanModul>(
  edit: EditLaporan<Modul> & { asli: object },
): Promise<HasilEdit> {
  const { modul, laporanId, asli, refs = [] } = edit;
  const antrean = await getSemuaFotoAntrean(resourceOfKind(modul) as LaporanType, laporanId);
  return editLaporan({ ...edit, refs: gantiFotoSlot(refs, { asli, antrean, terhubung: isTerhubung() }) });
}

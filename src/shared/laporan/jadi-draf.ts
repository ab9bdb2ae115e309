import * as v from 'valibot';

import { formDraft } from '@/shared/form/draft';
import type { DraftContent } from '@/shared/form/draft-data';
import { DRAFT_MODULES, draftIdOfRecord } from '@/shared/form/draft-id';
import { draftPhotos } from '@/shared/form/draft-photos';
import type { LaporanType } from '@/shared/foto-queue/jenis';
import { getSemuaFotoAntrean } from '@/shared/foto-queue/queue/hitung';
import { withAddresses } from '@/shared/foto-queue/queue/sisip';
import { log } from '@/shared/monitoring/log';
import { emitRecordChanged } from '@/shared/mutation-queue/acara';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { createsRecord, isEditType, isRefusedOutright } from '@/shared/mutation-queue/row';
import { resourceOfKind } from '@/shared/offline/server-record';
import { objekBebas } from '@/shared/schemas/dasar';
import type { Sasaran } from '@/shared/schemas/modul';
import { discardUnsent } from '@/shared/sync/discard-unsent';
import { parseJson } from '@/shared/util/json';

import { buangDariHp, createSendiri } from './hapus';

const drafSchema = v.object({ module: v.picklist(DRAFT_MODULES), title: v.string(), data: objekBebas });

/** The report has been sent again since, or is gone. */
export class TidakDitolakError extends Error {
  override readonly name = 'TidakDitolakError';

  constructor() {
    super('Laporan ini sudah berubah. Buka lagi halamannya.');
  }
}

/** The create that the server has plainly refused, with the form that it came from. */
async function bacaDitolak({ modul, laporanId }: Sasaran) {
  const rows = await getMutations({ resourceType: modul, resourceId: laporanId });
  const create = rows.find(({ type }) => createsRecord(type));
  const draf = v.safeParse(drafSchema, parseJson(create?.draft ?? 'null'));
  if (!create || !isRefusedOutright(create) || !draf.success) throw new TidakDitolakError();
  return { create, draf: draf.output, adaUbahan: rows.some(({ type }) => isEditType(type)) };
}

/** Whether edits were saved behind the create. The draft is the form as it was before them. */
export const adaUbahanSesudahnya = async (sasaran: Sasaran): Promise<boolean> => (await bacaDitolak(sasaran)).adaUbahan;

/** Copies the queue's photos of a report into its draft. A photo whose copy is gone is left out when the draft is opened. */
async function denganFotoSendiri(
  { data, module }: DraftContent,
  { modul, laporanId }: Sasaran,
  [userId, draftId]: [string, string],
) {
  const isi = JSON.stringify(data);
  const salinan = new Map<string, string>();
  for (const { localPath } of await getSemuaFotoAntrean(resourceOfKind(modul) as LaporanType, laporanId)) {
    if (!isi.includes(localPath) || !(await draftPhotos.exists(localPath))) continue;
    salinan.set(localPath, await draftPhotos.persist(module, userId, draftId, localPath));
  }
  return withAddresses(data, salinan);
}

/**
 * Makes a refused new report the draft again that it was sent from, under the same record id. The draft is stored first; only
 * then the report's changes, photos and receipt leave the phone, all at once. Returns the draft's id.
 */
export async function jadikanDraf(sasaran: Sasaran): Promise<string> {
  const { modul, laporanId } = sasaran;
  const { create, draf } = await bacaDitolak(sasaran);
  const { module, title } = draf;
  const { user_id: userId } = create;
  // The id follows from the create, so that a second try after a kill finds the draft of the first one.
  const id = draftIdOfRecord(laporanId, create.created_at);
  if (!(await formDraft.get(module, userId, id))) {
    try {
      const data = await denganFotoSendiri(draf, sasaran, [userId, id]);
      await formDraft.save(module, userId, { id, title, data, laporanId });
    } catch (failure) {
      await draftPhotos.deleteDraftPhotos(module, userId, id);
      throw failure;
    }
  }
  const terbuang = await discardUnsent(() => buangDariHp(sasaran, create));
  if (!terbuang) {
    // It is on its way once more, and the draft would make a second report.
    await formDraft.remove(module, userId, id);
    throw new TidakDitolakError();
  }
  log.info('laporan yang ditolak dibuka lagi sebagai draft', { modul, laporanId, draftId: id });
  emitRecordChanged({ resourceType: modul, resourceId: laporanId, where: 'outbox' });
  return id;
}

/**
 * Lets a refused report leave the phone whose draft is being sent: after the draft was stored, a kill or a full phone may have
 * cut `jadikanDraf` short. Returns false for any other draft.
 */
export async function tuntaskanDraf(sasaran: Sasaran, draftId: string | null): Promise<boolean> {
  const create = await createSendiri(sasaran);
  if (!create || !isRefusedOutright(create) || draftId !== draftIdOfRecord(sasaran.laporanId, create.created_at))
    return false;
  return discardUnsent(() => buangDariHp(sasaran, create));
}

import { useAuth } from '@/shared/auth/store';
import { formDraft } from '@/shared/form/draft';
import { isNewPhoto, photosAt, type WithPhotos } from '@/shared/form/photos';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { ingat } from '@/shared/util/ingat';

import { unggahFotoRujukan, woTemuanDibuat, type PayloadBanyakTemuan } from '../kirim';
import type { WorkOrder } from '../rekaman';
import { isiKirim, type Kiriman } from './draf';
import { kabarSatuWo } from './kabar';

// Work orders for findings get their photos only once they are made. On a weak signal that takes minutes, in which the app may end.

export const FOTO_RUJUKAN = 'rujukan';

/** What the sheet for findings keeps among its values. */
export interface DenganKiriman extends WithPhotos {
  terkirim: Kiriman<PayloadBanyakTemuan> | null;
}

const semuaAda = ({ temuanIds }: PayloadBanyakTemuan, dibuat: readonly WorkOrder[]): boolean =>
  temuanIds.every((id) => dibuat.some(({ temuanId }) => temuanId === id));

/** Whether the sheet still stands as it was sent. What was entered after a lost answer is offered again in any case. */
const belumDiubah = (isian: DenganKiriman): boolean => isian.terkirim?.isi === isiKirim(isian);

/** Adds the photos that the work orders of an interrupted run still lack. Answers whether all of them had been made. */
async function lengkapi(isian: DenganKiriman): Promise<boolean> {
  const { terkirim } = isian;
  if (!terkirim) return false;
  const { payload, hari } = terkirim;
  const dibuat = await woTemuanDibuat(payload, hari);
  const foto = photosAt(isian, FOTO_RUJUKAN).filter(isNewPhoto);
  for (const { id, kode, fotoRujukanUrls } of dibuat) {
    const fotoGagal = await unggahFotoRujukan([id], foto, fotoRujukanUrls.length);
    const hasil = { hasil: [{ item: { kode }, ok: true as const, kode }], dibuat: [], adaYangTidakPasti: false };
    const { dialog } = kabarSatuWo({ ...hasil, fotoGagal }, payload.peranPenerima);
    if (dialog) showDialog(dialog.judul, dialog.pesan);
  }
  return semuaAda(payload, dibuat);
}

/**
 * Finishes the runs that the end of the app has interrupted after their work orders were made. It looks only once in the life of the
 * app: what is kept later may belong to a sheet that is still sending.
 */
export const lengkapiWoTerputus = ingat(async (userId: string): Promise<void> => {
  for (const { id, data } of await formDraft.list('work-order', userId)) {
    const isian = data as unknown as DenganKiriman;
    if (!isian.terkirim?.payload.temuanIds) continue;
    const selesai = await lengkapi(isian).catch(() => false);
    if (selesai && belumDiubah(isian)) await formDraft.remove('work-order', userId, id).catch(() => {});
  }
});

/** Whether the server has the work orders just as they were sent last, when the app ended before the answer. */
export async function woTemuanSudahDibuat(isian: DenganKiriman): Promise<boolean> {
  const { terkirim } = isian;
  if (!terkirim || !belumDiubah(isian)) return false;
  await lengkapiWoTerputus(useAuth.getState().user?.id ?? '');
  const { payload, hari } = terkirim;
  return semuaAda(payload, await woTemuanDibuat(payload, hari));
}

import { createQueue } from '@/platform/queue';
import { useAuth } from '@/shared/auth/store';
import { formDraft } from '@/shared/form/draft';
import { newDraftId } from '@/shared/form/draft-id';
import { draftPhotos } from '@/shared/form/draft-photos';
import { isNewPhoto, photosAt, type FormPhoto, type WithPhotos } from '@/shared/form/photos';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { ingat } from '@/shared/util/ingat';

import { workOrderApi } from '../api';
import { unggahFotoRujukan, woTemuanDibuat, type PayloadBanyakTemuan } from '../kirim';
import type { WorkOrder } from '../rekaman';
import { isiKirim, type Kiriman } from './draf';
import { kabarSatuWo, kabarSudahDibuat } from './kabar';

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

/** The title of a draft that no sheet begins with: its work orders are made, and only photos may be missing. */
const TINGGAL_FOTO = 'foto rujukan';

interface Terputus {
  draftId: string;
  title: string;
  isian: DenganKiriman;
  terkirim: Kiriman<PayloadBanyakTemuan>;
}

/**
 * The runs that the end of the app has interrupted. It looks for them only once in the life of the app: what is kept later may
 * belong to a sheet that is still sending.
 */
const yangTerputus = ingat(async (userId: string): Promise<Set<Terputus>> => {
  const drafts = await formDraft.list('work-order', userId);
  return new Set(
    drafts.flatMap(({ id: draftId, title, data }) => {
      const isian = data as unknown as DenganKiriman;
      const { terkirim } = isian;
      return terkirim?.payload.temuanIds ? [{ draftId, title, isian, terkirim }] : [];
    }),
  );
});

/** Keeps a run for its photos alone. They get copies of their own, since those of a draft go with it. */
async function simpanFoto(userId: string, { draftId: lama, isian, terkirim }: Terputus): Promise<Terputus> {
  const draftId = newDraftId();
  const foto: FormPhoto[] = [];
  for (const satu of photosAt(isian, FOTO_RUJUKAN)) {
    // One that is gone keeps its place, by which it is known what the work orders lack.
    const uri = await draftPhotos.persist('work-order', userId, draftId, satu.uri).catch(() => satu.uri);
    foto.push({ ...satu, uri });
  }
  const data = { ...isian, photos: { [FOTO_RUJUKAN]: foto } };
  await formDraft.save('work-order', userId, { id: draftId, title: TINGGAL_FOTO, data });
  await formDraft.remove('work-order', userId, lama);
  return { draftId, title: TINGGAL_FOTO, isian: data, terkirim };
}

const giliranPeriksa = createQueue();

/** Takes the runs from the sheets whose work orders have all been made. Rejects without an answer of the server. */
const sisihkanYangDibuat = (userId: string): Promise<void> =>
  giliranPeriksa(async () => {
    const semua = await yangTerputus(userId);
    for (const satu of [...semua]) {
      const { payload, hari } = satu.terkirim;
      if (satu.title === TINGGAL_FOTO || !belumDiubah(satu.isian)) continue;
      if (!semuaAda(payload, await woTemuanDibuat(payload, hari))) continue;
      semua.add(await simpanFoto(userId, satu));
      semua.delete(satu);
    }
  });

/** The work orders and the photos are this user's, and so is what there is to say of them. */
function pastikanMasih(userId: string): void {
  if (useAuth.getState().user?.id !== userId) throw new Error('Pengguna sudah berganti.');
}

/** Adds the photos that the work orders of an interrupted run still lack. */
async function tambahFoto(userId: string, { isian, terkirim }: Terputus): Promise<void> {
  const { payload, hari } = terkirim;
  const foto = photosAt(isian, FOTO_RUJUKAN).filter(isNewPhoto);
  const dibuat = foto.length > 0 ? await woTemuanDibuat(payload, hari) : [];
  for (const { id, kode } of dibuat) {
    const { fotoRujukanUrls } = await workOrderApi.detail(id);
    pastikanMasih(userId);
    const fotoGagal = await unggahFotoRujukan([id], foto, fotoRujukanUrls.length);
    // Without a signal it rejects, and the photos are sent later.
    if (fotoGagal > 0) await workOrderApi.detail(id);
    pastikanMasih(userId);
    const hasil = { hasil: [{ item: { kode }, ok: true as const, kode }], dibuat: [], adaYangTidakPasti: false };
    const { dialog } = kabarSatuWo({ ...hasil, fotoGagal }, payload.peranPenerima);
    if (dialog) showDialog(dialog.judul, dialog.pesan);
  }
  pastikanMasih(userId);
}

const giliranFoto = createQueue();

/**
 * Finishes the runs that the end of the app has interrupted after their work orders were made. What finds no signal is left for the
 * next call. Never rejects.
 */
export async function lengkapiWoTerputus(userId: string): Promise<void> {
  const semua = await yangTerputus(userId);
  await giliranFoto(async () => {
    await sisihkanYangDibuat(userId);
    for (const satu of [...semua]) {
      if (!semua.has(satu)) continue;
      await tambahFoto(userId, satu);
      if (satu.title === TINGGAL_FOTO) await formDraft.remove('work-order', userId, satu.draftId);
      semua.delete(satu);
    }
  }).catch(() => {});
}

/**
 * Leaves the interrupted runs for the next start of the app. A sheet that sends one of them again adds the photos itself, and they
 * would go twice.
 */
export async function tundaYangTerputus(userId: string): Promise<void> {
  (await yangTerputus(userId)).clear();
}

/** Names the work orders if the server has them just as they were sent last, when the app ended before the answer. */
export async function woTemuanSudahDibuat(isian: DenganKiriman): Promise<string | false> {
  const { terkirim } = isian;
  if (!terkirim || !belumDiubah(isian)) return false;
  // The draft goes with a yes. The photos that haven't arrived are kept apart by then.
  await sisihkanYangDibuat(useAuth.getState().user?.id ?? '');
  const { payload, hari } = terkirim;
  const dibuat = await woTemuanDibuat(payload, hari);
  return semuaAda(payload, dibuat) && kabarSudahDibuat(dibuat);
}

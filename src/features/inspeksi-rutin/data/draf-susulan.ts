import { v7 as uuidv7 } from 'uuid';
import { create } from 'zustand';

import { keyValueStore } from '@/platform/key-value';
import { createQueue } from '@/platform/queue';
import { useAuth } from '@/shared/auth/store';
import { draftPhotos } from '@/shared/form/draft-photos';
import { failureText, log } from '@/shared/monitoring/log';
import { drafSudahDibuang, drafTerkirim } from '@/shared/sync/tanda-terima';
import { isPlainObject, parseJson } from '@/shared/util/json';
import { nowIsoUtc } from '@/shared/util/wita';

import { gabungHasilSusulan, gantiAtauTambahHasil, nomoriHasil, type HasilSusulan } from '../aturan/susulan';

/** A past patrol that is being put together. It has no expiry. */
export interface DrafSusulan {
  /** Becomes the session's id. */
  id: string;
  userId: string;
  /** Empty until it is chosen. */
  tanggalInspeksi: string;
  catatan: string | null;
  dibuatAt: string;
  up3?: string | null;
  ulp?: string | null;
  penyulangTujuan?: string | null;
  zonaTujuan?: string | null;
  segmenTujuan?: string | null;
  hasil: readonly HasilSusulan[];
}

/** The form that a result comes from. */
interface FormHasil {
  /** Whose result it is. It goes into their draft even if they have been signed out. */
  userId?: string;
  /**
   * The result as the form was opened with it, and the id of its draft. Once that was sent, the result doesn't go into another
   * one. `items` has its defects as the master data has completed them, which is no change.
   */
  semula?: ({ draf: string; hasil: HasilSusulan } & Pick<HasilSusulan, 'items'>) | null;
}

interface TokoDraf {
  userId: string | null;
  /** The stored draft of `userId` has been read. */
  siap: boolean;
  draft: DrafSusulan | null;
  /** Rejects while the phone can't read it: a new draft would then replace the stored one. */
  muat: (userId: string) => Promise<void>;
  /** Returns the user's draft, and begins one when there is none. */
  pastikan: (userId: string) => Promise<DrafSusulan>;
  ubah: (susun: (draft: DrafSusulan) => DrafSusulan) => Promise<void>;
  /** Adds a result, or replaces the one with its id, with copies of its photos. */
  simpanHasil: (hasil: HasilSusulan, form?: FormHasil) => Promise<void>;
  hapusHasil: (id: string) => Promise<void>;
  buang: () => Promise<void>;
}

const KOSONG = { userId: null, siap: false, draft: null };
const FOLDER_FOTO = 'inspeksi-rutin-susulan';

const kunci = (userId: string) => `dorirur.inspeksi-rutin.susulan.${userId}`;

/** Every operation starts when the one before has ended, so that a change made during the load applies to what was loaded. */
const bergiliran = createQueue();

const adalahDraf = (isi: unknown, userId: string): isi is DrafSusulan =>
  isPlainObject(isi) && Boolean(isi.id) && isi.userId === userId && Array.isArray(isi.hasil);

/** Rejects also while nobody can tell whether the draft was sent: what is added to a sent one would never be sent. */
async function bacaDraf(userId: string): Promise<DrafSusulan | null> {
  const isi = parseJson((await keyValueStore.get(kunci(userId))) ?? 'null');
  if (!adalahDraf(isi, userId)) return null;
  if (!(await drafTerkirim([isi.id])).has(isi.id)) return isi;
  // The app ended before the draft was gone.
  await hapusDraf(isi).catch((failure: unknown) =>
    log.warn('[inspeksi-rutin] draf susulan gagal dibuang', { err: failureText(failure) }),
  );
  return null;
}

async function hapusDraf({ id, userId }: DrafSusulan): Promise<void> {
  await keyValueStore.remove(kunci(userId));
  await draftPhotos.deleteDraftPhotos(FOLDER_FOTO, userId, id);
  await drafSudahDibuang(id).catch(() => {});
}

/** Stores the draft and then shows it. A failed write rejects, and the draft stays as it was. */
async function tulis(draft: DrafSusulan): Promise<void> {
  try {
    await keyValueStore.set(kunci(draft.userId), JSON.stringify(draft));
  } catch (failure) {
    log.warn('[inspeksi-rutin] draf susulan gagal ditulis', { err: failureText(failure) });
    throw failure;
  }
  if (useSusulanDraft.getState().userId === draft.userId) useSusulanDraft.setState({ draft });
}

/** Returns the draft also when its user has signed out meanwhile, and it isn't shown. */
async function muatDalamGiliran(userId: string): Promise<DrafSusulan | null> {
  const kini = useSusulanDraft.getState();
  if (kini.userId === userId && kini.siap) return kini.draft;
  useSusulanDraft.setState({ userId, siap: false, draft: null });
  const draft = await bacaDraf(userId);
  if (useSusulanDraft.getState().userId === userId) useSusulanDraft.setState({ siap: true, draft });
  return draft;
}

async function simpanFoto({ userId, id }: DrafSusulan, hasil: HasilSusulan): Promise<HasilSusulan> {
  const salin = (uri: string) => draftPhotos.persist(FOLDER_FOTO, userId, id, uri);
  const fotoUri = hasil.fotoUri && (await salin(hasil.fotoUri));
  const evidenUris: string[] = [];
  for (const uri of hasil.evidenUris ?? []) evidenUris.push(await salin(uri));
  return { ...hasil, fotoUri, evidenUris };
}

const fotoDraf = ({ hasil }: DrafSusulan) =>
  hasil.flatMap(({ fotoUri, evidenUris = [] }) => [...(fotoUri ? [fotoUri] : []), ...evidenUris]);

/** Stores other results, and deletes the photos that none of them has any more. */
async function gantiHasil(draft: DrafSusulan, hasil: readonly HasilSusulan[]): Promise<void> {
  const baru = { ...draft, hasil };
  await tulis(baru);
  await draftPhotos.deleteDraftPhotos(FOLDER_FOTO, draft.userId, draft.id, fotoDraf(baru));
}

/** The signed-in officer's late entry, from its first result until it is saved as a session or thrown away. */
export const useSusulanDraft = create<TokoDraf>()((_, get) => ({
  ...KOSONG,
  muat: (userId) => bergiliran(async () => void (await muatDalamGiliran(userId))),

  pastikan: (userId) =>
    bergiliran(async () => {
      const draft = await muatDalamGiliran(userId);
      if (draft) return draft;
      const baru = { id: uuidv7(), userId, tanggalInspeksi: '', catatan: null, hasil: [], dibuatAt: nowIsoUtc() };
      await tulis(baru);
      return baru;
    }),

  ubah: (susun) =>
    bergiliran(async () => {
      const { draft } = get();
      if (draft) await tulis(susun(draft));
    }),

  simpanHasil: (hasil, { userId: milik, semula } = {}) =>
    bergiliran(async () => {
      const { userId, siap, draft: kini } = get();
      const draft = !milik || (siap && userId === milik) ? kini : await bacaDraf(milik);
      if (!draft || (semula && semula.draf !== draft.id)) {
        throw new Error('Draf susulan tidak ditemukan — buka lagi Catat susulan.');
      }
      const diDraf = draft.hasil.find(({ id }) => id === hasil.id);
      // Without a save of another form meanwhile, the draft gets the form as it is.
      const adaFormLain = semula && diDraf && JSON.stringify(diDraf) !== JSON.stringify(semula.hasil);
      const baru = adaFormLain ? gabungHasilSusulan({ ...semula.hasil, items: semula.items }, hasil, diDraf) : hasil;
      await gantiHasil(draft, gantiAtauTambahHasil(draft.hasil, await simpanFoto(draft, baru)));
    }),

  hapusHasil: (id) =>
    bergiliran(async () => {
      const { draft } = get();
      if (draft) await gantiHasil(draft, nomoriHasil(draft.hasil.filter((satu) => satu.id !== id)));
    }),

  buang: () =>
    bergiliran(async () => {
      const { draft } = get();
      if (!draft) return;
      await hapusDraf(draft);
      useSusulanDraft.setState({ draft: null });
    }),
}));

// The next user of the phone must not see the draft of the last one. What is stored stays.
useAuth.subscribe(({ user }) => {
  const { userId } = useSusulanDraft.getState();
  if (userId !== null && userId !== user?.id) useSusulanDraft.setState(KOSONG);
});

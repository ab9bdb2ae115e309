import { JENIS_FOTO, type JenisFoto } from '@/features/gardu/foto';
import type { GarduEviden } from '@/features/gardu/rekaman';
import { useAuth } from '@/shared/auth/store';
import { formDraft, type FormDraft } from '@/shared/form/draft';
import { photosFromDraft, photosToDraft } from '@/shared/form/draft-data';
import { draftPhotos } from '@/shared/form/draft-photos';
import type { EditShape } from '@/shared/form/edit-start';
import { mapPhotos, type NewPhoto, type WithPhotos } from '@/shared/form/photos';
import { withoutLostPhotos } from '@/shared/form/use-draft';
import { FOTO_DRAF } from '@/shared/media/folder-foto';
import { failureText, log } from '@/shared/monitoring/log';
import { findFirstDue } from '@/shared/mutation-queue/queue/baca';
import { GIVEN_UP } from '@/shared/mutation-queue/row';
import { discardUnsent } from '@/shared/sync/discard-unsent';
import { NO_OTHER_FOTOS, type OtherFotoCounts } from '@/shared/sync/foto-lain';
import { laporanTerkirim } from '@/shared/sync/tanda-terima';
import { objekAtauKosong } from '@/shared/util/nilai';

import { fotoStateFromEviden, perJenis } from '../aturan/model';
import type { AsetGarduRequest } from '../rekaman';

// The server takes no photo before it has the request, and whoever took them may be far from the substation by then. So the
// photos of a saved request that it lacks stay on the phone, and follow by themselves (`foto-menyusul.ts`).

/** The drafts that hold these photos. */
export const TEMPAT = 'foto-pengajuan';

/** Why photos are held that came too late: their request was approved without them. */
const DISETUJUI = 'disetujui';

export type FotoTertinggal = Readonly<Record<JenisFoto, readonly NewPhoto[]>>;

/** A save that is cut off leaves such photos too. They don't mean that somebody has changed the request since. */
export const TANPA_FOTO_TERTINGGAL: EditShape<WithPhotos> = {
  compared: (isian) => ({
    ...isian,
    photos: mapPhotos(isian.photos, (foto) => (foto.uri.startsWith(`${FOTO_DRAF}${TEMPAT}/`) ? null : foto)),
  }),
};

/** What is known of a photo that is sent now, and of which the phone may never hear again. */
export interface FotoBerangkat {
  jenis: JenisFoto;
  /** How many photos of this kind the server had before. Null when it didn't say. */
  diServer: number | null;
}

const isiFoto = (draf: FormDraft | null): FotoTertinggal => perJenis((jenis) => photosFromDraft(draf?.data[jenis]));

/**
 * Whether these photos belong to a request that was saved. A save that was cut off before it was stored has kept its form, which
 * still has them when it is opened again.
 */
export async function sudahDisimpan({ data }: FormDraft): Promise<boolean> {
  const { simpanan } = data;
  return typeof simpanan !== 'string' || (await laporanTerkirim([simpanan])).has(simpanan);
}

const jumlahFoto = (foto: FotoTertinggal) => Object.values(foto).flat().length;

/**
 * Counts the photos of this user's saved requests that the server lacks. Those of a request that was approved without them have
 * failed; those that its revision will bring aren't counted.
 */
export async function hitungFotoMenyusul(userId: string): Promise<OtherFotoCounts> {
  const hitungan = { ...NO_OTHER_FOTOS };
  for (const draf of await formDraft.list(TEMPAT, userId)) {
    const { ditahan } = draf.data;
    const jumlah = jumlahFoto(isiFoto(draf));
    if (ditahan === DISETUJUI) hitungan.failed += jumlah;
    else if (!ditahan && (await sudahDisimpan(draf))) {
      hitungan.waiting += jumlah;
      if (await findFirstDue(draf.id, GIVEN_UP)) hitungan.held += jumlah;
    }
  }
  return hitungan;
}

/** The photos of a saved request that its server's record lacks, as this user's phone has them. */
export async function fotoBelumSampai({
  id,
  eviden,
}: Pick<AsetGarduRequest, 'id' | 'eviden'>): Promise<FotoTertinggal> {
  const draf = await formDraft.get(TEMPAT, useAuth.getState().user?.id, id);
  return draf && (await sudahDisimpan(draf)) ? bacaFotoTertinggal(id, eviden) : isiFoto(null);
}

/** Of each kind, the photo that was sent last without an answer, and how many the server had before. */
type TakTerjawab = Partial<Record<JenisFoto, { uri: string; diServer: number }>>;

/** Whether that photo has arrived, now that the server has so many of its kind. */
const ternyataSampai = (terkirim: TakTerjawab[JenisFoto], { uri }: NewPhoto, diServer: number | null): boolean =>
  terkirim?.uri === uri && diServer !== null && diServer > terkirim.diServer;

/**
 * The photos that the request lacks, which has those in `eviden` by now. Rejects when the storage can't be read: the next save would
 * take them for removed.
 */
export async function bacaFotoTertinggal(
  requestId: string,
  eviden: readonly GarduEviden[] = [],
): Promise<FotoTertinggal> {
  const disimpan = await formDraft.get(TEMPAT, useAuth.getState().user?.id, requestId);
  const stampedAt = disimpan?.savedAt ?? 0;
  const takTerjawab: TakTerjawab = objekAtauKosong(disimpan?.data.takTerjawab);
  const kini = fotoStateFromEviden(eviden);
  const isi = isiFoto(disimpan);
  const photos = perJenis((jenis) =>
    isi[jenis]
      .filter((foto) => !ternyataSampai(takTerjawab[jenis], foto, kini[jenis].existing.length))
      .map((foto) => ({ ...foto, stampedAt })),
  );
  return (await withoutLostPhotos({ photos })).photos;
}

const lupakan = (requestId: string, userId: string | undefined) =>
  formDraft.remove(TEMPAT, userId, requestId).catch(() => {});

/** Throws away the photos of a request that takes none any more. */
export const buangFotoTertinggal = (requestId: string, userId = useAuth.getState().user?.id): Promise<void> =>
  discardUnsent(() => lupakan(requestId, userId));

/** Notes that photos can't go for now: the approver has refused their request, or the server doesn't show it. */
export const tahanFoto = (draf: FormDraft, userId = useAuth.getState().user?.id): Promise<unknown> =>
  discardUnsent(() => formDraft.save(TEMPAT, userId, { ...draf, data: { ...draf.data, ditahan: true } }));

/** Keeps the photos that an approved request lacks, until their author has heard of it. */
export async function simpanFotoTerlambat(draf: FormDraft, { id, kodeGardu, eviden }: AsetGarduRequest): Promise<void> {
  if (draf.data.ditahan === DISETUJUI) return;
  const sisa = await bacaFotoTertinggal(id, eviden);
  if (jumlahFoto(sisa) === 0) return buangFotoTertinggal(id);
  const data = { ...perJenis((jenis) => photosToDraft(sisa[jenis])), ditahan: DISETUJUI };
  const title = kodeGardu ?? '';
  await discardUnsent(() => formDraft.save(TEMPAT, useAuth.getState().user?.id, { ...draf, title, data }));
}

const drafTerlambat = async () =>
  (await formDraft.list(TEMPAT, useAuth.getState().user?.id)).filter(({ data }) => data.ditahan === DISETUJUI);

/** The substations whose requests were approved without some photos. */
export const garduTanpaFoto = async (): Promise<string[]> => (await drafTerlambat()).map(({ title }) => title);

export async function buangFotoTerlambat(): Promise<void> {
  for (const { id } of await drafTerlambat()) await buangFotoTertinggal(id);
}

interface FotoDijaga {
  /** What the save should send: the copies, or after a failure the photos as they were given. */
  foto: FotoTertinggal;
  /** Answers whether the photo needn't be sent, since it has arrived with an earlier save. */
  berangkat: (foto: NewPhoto, keberangkatan: FotoBerangkat) => Promise<boolean>;
  takSampai: (jenis: JenisFoto) => void;
  sampai: (foto: NewPhoto) => void;
  /** Ends a save that has succeeded. Returns whether the photos that are left can be had again. */
  selesai: () => Promise<boolean>;
  /** Ends one that has failed. Its form still has what it has added, and may yet be left without saving. */
  batal: () => Promise<void>;
}

interface Penjagaan {
  userId?: string;
  /** What the save is noted under when it is stored (`laporanTerkirim`). Without it, the request is saved already. */
  simpanan?: string;
}

/**
 * Keeps the photos of a save that begins: over a weak signal it takes minutes, and Android may end the app meanwhile. Never
 * rejects.
 */
export async function jagaFoto(
  requestId: string,
  foto: FotoTertinggal,
  { userId = '', simpanan }: Penjagaan,
): Promise<FotoDijaga> {
  let takTerjawab: TakTerjawab = {};
  let semula: FormDraft | null = null;
  const terkirim = new Set<string>();
  const simpan = (sisa: FotoTertinggal, berjalan?: string) => {
    const data = { ...perJenis((jenis) => photosToDraft(sisa[jenis])), takTerjawab, simpanan: berjalan };
    return formDraft.save(TEMPAT, userId, { id: requestId, title: '', data });
  };
  const gagal = (failure: unknown) =>
    log.warn('pengajuan: foto yang belum terkirim gagal disimpan', { requestId, err: failureText(failure) });

  let sisa = foto;
  let terjaga = true;
  try {
    const salinan = new Map<string, string>();
    for (const { uri } of JENIS_FOTO.flatMap((jenis) => foto[jenis])) {
      salinan.set(uri, await draftPhotos.persist(TEMPAT, userId, requestId, uri));
    }
    sisa = perJenis((jenis) => foto[jenis].map((satu) => ({ ...satu, uri: salinan.get(satu.uri) ?? satu.uri })));
    semula = await formDraft.get(TEMPAT, userId, requestId);
    if (salinan.size > 0) {
      takTerjawab = objekAtauKosong(semula?.data.takTerjawab);
      await simpan(sisa, simpanan);
    }
  } catch (failure) {
    terjaga = false;
    gagal(failure);
  }
  return {
    foto: sisa,
    async berangkat(satu, { jenis, diServer }) {
      if (ternyataSampai(takTerjawab[jenis], satu, diServer)) return true;
      takTerjawab = { ...takTerjawab, [jenis]: diServer === null ? undefined : { uri: satu.uri, diServer } };
      if (terjaga) await simpan(sisa, simpanan).catch(gagal);
      return false;
    },
    takSampai(jenis) {
      takTerjawab = { ...takTerjawab, [jenis]: undefined };
    },
    sampai({ key, uri }) {
      terkirim.add(uri);
      sisa = perJenis((jenis) => sisa[jenis].filter((satu) => satu.key !== key));
      if (terjaga) simpan(sisa, simpanan).catch(gagal);
    },
    async selesai() {
      const dipakai = JENIS_FOTO.flatMap((jenis) => sisa[jenis].map(({ uri }) => uri));
      if (dipakai.length === 0) await lupakan(requestId, userId);
      else if (terjaga) {
        await simpan(sisa).catch(gagal);
        await draftPhotos.deleteDraftPhotos(TEMPAT, userId, requestId, dipakai);
      }
      return terjaga;
    },
    async batal() {
      if (!terjaga) return;
      const dulu = isiFoto(semula);
      const tersisa = perJenis((jenis) => dulu[jenis].filter(({ uri }) => !terkirim.has(uri)));
      await discardUnsent(() => simpan(tersisa)).catch(gagal);
      // The form still shows all that it was opened with.
      const ditampilkan = Object.values(dulu).flatMap((foto) => foto.map(({ uri }) => uri));
      await draftPhotos.deleteDraftPhotos(TEMPAT, userId, requestId, ditampilkan);
    },
  };
}

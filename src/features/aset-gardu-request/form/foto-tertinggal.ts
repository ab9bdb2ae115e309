import { JENIS_FOTO, type JenisFoto } from '@/features/gardu/foto';
import type { GarduEviden } from '@/features/gardu/rekaman';
import { useAuth } from '@/shared/auth/store';
import { formDraft } from '@/shared/form/draft';
import { photosFromDraft, photosToDraft } from '@/shared/form/draft-data';
import { draftPhotos } from '@/shared/form/draft-photos';
import type { EditShape } from '@/shared/form/edit-start';
import { mapPhotos, type NewPhoto, type WithPhotos } from '@/shared/form/photos';
import { withoutLostPhotos } from '@/shared/form/use-draft';
import { FOTO_DRAF } from '@/shared/media/folder-foto';
import { failureText, log } from '@/shared/monitoring/log';
import { objekAtauKosong } from '@/shared/util/nilai';

import { fotoStateFromEviden, perJenis } from '../aturan/model';

// The server takes no photo before it has the request, and whoever took them may be far from the substation by then. So the
// photos of a saved request that it lacks stay on the phone until the request is opened again.

/** The drafts that hold these photos. */
export const TEMPAT = 'foto-pengajuan';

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
  const photos = perJenis((jenis) =>
    photosFromDraft(disimpan?.data[jenis])
      .filter((foto) => !ternyataSampai(takTerjawab[jenis], foto, kini[jenis].existing.length))
      .map((foto) => ({ ...foto, stampedAt })),
  );
  return (await withoutLostPhotos({ photos })).photos;
}

export async function buangFotoTertinggal(requestId: string, userId = useAuth.getState().user?.id): Promise<void> {
  await formDraft.remove(TEMPAT, userId, requestId).catch(() => {});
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
}

/**
 * Keeps the photos of a save that begins: over a weak signal it takes minutes, and Android may end the app meanwhile. Never
 * rejects.
 */
export async function jagaFoto(requestId: string, foto: FotoTertinggal, userId = ''): Promise<FotoDijaga> {
  let takTerjawab: TakTerjawab = {};
  const simpan = (sisa: FotoTertinggal) => {
    const data = { ...perJenis((jenis) => photosToDraft(sisa[jenis])), takTerjawab };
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
    if (salinan.size > 0) {
      takTerjawab = objekAtauKosong((await formDraft.get(TEMPAT, userId, requestId))?.data.takTerjawab);
      await simpan(sisa);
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
      if (terjaga) await simpan(sisa).catch(gagal);
      return false;
    },
    takSampai(jenis) {
      takTerjawab = { ...takTerjawab, [jenis]: undefined };
    },
    sampai({ key }) {
      sisa = perJenis((jenis) => sisa[jenis].filter((satu) => satu.key !== key));
      if (terjaga) simpan(sisa).catch(gagal);
    },
    async selesai() {
      const dipakai = JENIS_FOTO.flatMap((jenis) => sisa[jenis].map(({ uri }) => uri));
      if (dipakai.length === 0) await buangFotoTertinggal(requestId, userId);
      else if (terjaga) {
        await simpan(sisa).catch(gagal);
        await draftPhotos.deleteDraftPhotos(TEMPAT, userId, requestId, dipakai);
      }
      return terjaga;
    },
  };
}

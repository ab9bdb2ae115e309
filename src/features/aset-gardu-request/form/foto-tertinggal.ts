import { JENIS_FOTO, type JenisFoto } from '@/features/gardu/foto';
import { useAuth } from '@/shared/auth/store';
import { formDraft } from '@/shared/form/draft';
import { photosFromDraft, photosToDraft } from '@/shared/form/draft-data';
import { draftPhotos } from '@/shared/form/draft-photos';
import type { NewPhoto } from '@/shared/form/photos';
import { withoutLostPhotos } from '@/shared/form/use-draft';
import { failureText, log } from '@/shared/monitoring/log';

import { perJenis } from '../aturan/model';

// The server takes no photo before it has the request, and whoever took them may be far from the substation by then. So the
// photos of a saved request that it lacks stay on the phone until the request is opened again.

const TEMPAT = 'foto-pengajuan';

export type FotoTertinggal = Readonly<Record<JenisFoto, readonly NewPhoto[]>>;

/** Rejects when the storage can't be read: the next save would take them for removed. */
export async function bacaFotoTertinggal(requestId: string): Promise<FotoTertinggal> {
  const disimpan = await formDraft.get(TEMPAT, useAuth.getState().user?.id, requestId);
  const stampedAt = disimpan?.savedAt ?? 0;
  const photos = perJenis((jenis) => photosFromDraft(disimpan?.data[jenis]).map((foto) => ({ ...foto, stampedAt })));
  return (await withoutLostPhotos({ photos })).photos;
}

/** Replaces those of an earlier save. Never rejects, and returns false when they couldn't be kept. */
export async function simpanFotoTertinggal(
  requestId: string,
  foto: FotoTertinggal,
  userId = useAuth.getState().user?.id,
): Promise<boolean> {
  if (!userId) return false;
  try {
    const data = perJenis((jenis) => photosToDraft(foto[jenis]));
    const semua = JENIS_FOTO.flatMap((jenis) => data[jenis]);
    if (semua.length === 0) await formDraft.remove(TEMPAT, userId, requestId);
    else {
      for (const satu of semua) satu.uri = await draftPhotos.persist(TEMPAT, userId, requestId, satu.uri);
      await formDraft.save(TEMPAT, userId, { id: requestId, title: '', data });
      const dipakai = semua.map(({ uri }) => uri);
      await draftPhotos.deleteDraftPhotos(TEMPAT, userId, requestId, dipakai);
    }
    return true;
  } catch (failure) {
    log.warn('pengajuan: foto yang belum terkirim gagal disimpan', { requestId, err: failureText(failure) });
    return false;
  }
}

export const buangFotoTertinggal = (requestId: string) =>
  simpanFotoTertinggal(
    requestId,
    perJenis(() => []),
  );

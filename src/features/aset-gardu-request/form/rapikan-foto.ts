import { isServersVerdict } from '@/shared/api/http';
import { useAuth } from '@/shared/auth/store';
import { patientPurgeTime } from '@/shared/db/purge-time';
import { formDraft, type FormDraft } from '@/shared/form/draft';
import { getMutationsOfRecord } from '@/shared/mutation-queue/queue/baca';
import { DAY_MS } from '@/shared/util/durasi';

import { pengajuanApi } from '../api';
import { MODUL_BY_MODE } from '../ragam';
import { bacaPengajuan } from '../rekaman';
import { buangFotoTertinggal, TEMPAT } from './foto-tertinggal';

/** A request that the server doesn't show may be another unit's for a while, and come back with its submitter. */
const TAK_DIKENAL_MS = 30 * DAY_MS;

/** Whether nobody can add photos to a request any more: it was approved, or is gone. */
async function sudahUsai({ id, savedAt }: FormDraft, userId?: string): Promise<boolean> {
  for (const mode of ['create', 'update'] as const) {
    // A request that waits here or was refused may be nowhere else.
    if ((await getMutationsOfRecord(MODUL_BY_MODE[mode], id)).length > 0) return false;
  }
  for (const mode of ['create', 'update'] as const) {
    try {
      return bacaPengajuan(await pengajuanApi.get(mode, id)).status === 'CLOSED';
    } catch (failure) {
      if (!isServersVerdict(failure, 403, 404)) return false;
    }
  }
  return savedAt < (await patientPurgeTime(userId)) - TAK_DIKENAL_MS;
}

/** Takes the photos off the phone that no request can need any more. Never fails. */
export async function rapikanFotoTertinggal(): Promise<void> {
  const userId = useAuth.getState().user?.id;
  for (const satu of await formDraft.list(TEMPAT, userId)) {
    if (await sudahUsai(satu, userId).catch(() => false)) await buangFotoTertinggal(satu.id, userId);
  }
}

import { isServersVerdict } from '@/shared/api/http';
import { useAuth } from '@/shared/auth/store';
import { patientPurgeTime } from '@/shared/db/purge-time';
import { formDraft, type FormDraft } from '@/shared/form/draft';
import { getMutationsOfRecord } from '@/shared/mutation-queue/queue/baca';
import { ACCEPTED } from '@/shared/mutation-queue/row';
import { DAY_MS } from '@/shared/util/durasi';

import { pengajuanApi } from '../api';
import { MODUL_BY_MODE } from '../ragam';
import { bacaPengajuan } from '../rekaman';
import { kirimFotoMenyusul } from './foto-menyusul';
import { buangFotoTertinggal, tahanFoto, TEMPAT } from './foto-tertinggal';

/**
 * How long photos are kept that can't go. A request that the server doesn't show may be another unit's for a while, and come back
 * with its submitter; of one that was approved without them he is told.
 */
const SIMPAN_MS = 30 * DAY_MS;

/** Sends the photos of a request. Where nobody can add any more, since it was approved or is gone, they leave the phone in the end. */
async function rapikan(draf: FormDraft, userId?: string): Promise<void> {
  const { id, savedAt } = draf;
  for (const mode of ['create', 'update'] as const) {
    // A request that waits here or was refused may be nowhere else.
    if ((await getMutationsOfRecord(MODUL_BY_MODE[mode], id)).some(({ status }) => status !== ACCEPTED)) return;
  }
  const isLama = savedAt < (await patientPurgeTime(userId)) - SIMPAN_MS;
  for (const mode of ['create', 'update'] as const) {
    try {
      const { status } = bacaPengajuan(await pengajuanApi.get(mode, id));
      return await (status === 'CLOSED' && isLama ? buangFotoTertinggal(id, userId) : kirimFotoMenyusul(mode, id));
    } catch (failure) {
      if (!isServersVerdict(failure, 403, 404)) return;
    }
  }
  await (isLama ? buangFotoTertinggal(id, userId) : tahanFoto(draf, userId));
}

/** Sends the photos that saved requests still lack, and forgets those that none can need any more. Never fails. */
export async function rapikanFotoTertinggal(): Promise<void> {
  const userId = useAuth.getState().user?.id;
  for (const satu of await formDraft.list(TEMPAT, userId)) {
    await rapikan(satu, userId).catch(() => {});
  }
}

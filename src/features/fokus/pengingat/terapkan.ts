import { create } from 'zustand';

import { notifications } from '@/platform/notifications';
import { createQueue } from '@/platform/queue';
import { failureText, log } from '@/shared/monitoring/log';

import { MAKS_JADWAL, type JadwalPengingat } from './jadwal';
import { AWALAN_PENGINGAT } from './rute';

/** Whether the phone lets the app show notices. Null until that was read. */
export const useIzinPengingat = create<{ izin: boolean | null }>()(() => ({ izin: null }));

/** Everything takes turns, so that a late schedule can't follow the cancelling of a user who signs out. */
const bergiliran = createQueue();

async function hapusSemua(): Promise<void> {
  const ids = await notifications.scheduledIds().catch(() => []);
  const milikFokus = ids.filter((id) => id.startsWith(AWALAN_PENGINGAT));
  await Promise.allSettled(milikFokus.map((id) => notifications.cancelScheduled(id)));
}

async function ganti(jadwal: readonly JadwalPengingat[]): Promise<void> {
  await hapusSemua();
  if (jadwal.length === 0 || !notifications.canSchedule) return;
  if (!(await notifications.isAllowed().catch(() => false))) return;
  for (const { id, waktu, judul, isi, data } of jadwal.slice(0, MAKS_JADWAL)) {
    try {
      await notifications.schedule({ id, at: waktu, title: judul, body: isi, data });
    } catch (galat) {
      log.warn('[fokus] jadwal gagal', { id, err: failureText(galat) });
    }
  }
}

async function jalankan(kerja: () => Promise<void>): Promise<void> {
  try {
    await bergiliran(kerja);
  } catch (galat) {
    log.warn('[fokus] pengingat gagal diterapkan', { err: failureText(galat) });
  }
}

/** Replaces all reminders of the focus mode. Never rejects. */
export const terapkanPengingatFokus = (jadwal: readonly JadwalPengingat[]): Promise<void> =>
  jalankan(() => ganti(jadwal));

/** Takes all reminders of the focus mode back. Never rejects. */
export const batalkanPengingatFokus = (): Promise<void> => jalankan(hapusSemua);

/** Reads the permission again: after the user was asked, and when the app returns from the phone's settings. */
export async function segarkanIzinPengingatFokus(): Promise<void> {
  try {
    const izin = await notifications.isAllowed();
    if (izin !== useIzinPengingat.getState().izin) useIzinPengingat.setState({ izin });
  } catch {
    // What was read last stays.
  }
}

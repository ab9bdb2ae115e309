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

async function hapus(selain: readonly JadwalPengingat[]): Promise<void> {
  const tetap = new Set(selain.map(({ id }) => id));
  const ids = await notifications.scheduledIds().catch(() => []);
  const usang = ids.filter((id) => id.startsWith(AWALAN_PENGINGAT) && !tetap.has(id));
  await Promise.allSettled(usang.map((id) => notifications.cancelScheduled(id)));
}

async function pasang({ id, waktu, judul, isi, data }: JadwalPengingat): Promise<void> {
  try {
    await notifications.schedule({ id, at: waktu, title: judul, body: isi, data });
  } catch (galat) {
    log.warn('[fokus] jadwal gagal', { id, err: failureText(galat) });
  }
}

/**
 * Some phones need seconds for each reminder, and the app may be closed meanwhile. So Android gets all of them at once, and
 * goes on by itself. One that stays is never taken back: the new one with its id replaces it.
 */
async function ganti(semua: readonly JadwalPengingat[]): Promise<void> {
  const boleh = notifications.canSchedule && (await notifications.isAllowed().catch(() => false));
  const jadwal = boleh ? semua.slice(0, MAKS_JADWAL) : [];
  await Promise.all([hapus(jadwal), ...jadwal.map(pasang)]);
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
export const batalkanPengingatFokus = (): Promise<void> => jalankan(() => hapus([]));

/** Reads the permission again: after the user was asked, and when the app returns from the phone's settings. */
export async function segarkanIzinPengingatFokus(): Promise<void> {
  try {
    const izin = await notifications.isAllowed();
    if (izin !== useIzinPengingat.getState().izin) useIzinPengingat.setState({ izin });
  } catch {
    // What was read last stays.
  }
}

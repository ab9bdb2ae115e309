import type { SessionUser } from '@/shared/auth/schemas';
import type { SyncPendingCount } from '@/shared/sync/pending-count';

/** The smallest unit that the user belongs to. "ALL" names no unit, so the level above it is taken. */
export function unitKerja({ subUlp, ulp, up3 }: Pick<SessionUser, 'subUlp' | 'ulp' | 'up3'>): string | null {
  return [subUlp, ulp, up3].find((unit) => unit && unit.toUpperCase() !== 'ALL') ?? null;
}

/** The greeting for this time of day, in the phone's own time zone and not in WITA. */
export const getGreeting = (sekarang: Date): string => sapaanPadaJam(sekarang.getHours());

export function sapaanPadaJam(jam: number): string {
  if (jam < 11) return 'Selamat pagi';
  if (jam < 15) return 'Selamat siang';
  return jam < 18 ? 'Selamat sore' : 'Selamat malam';
}

export type MoodSinkron = 'gagal' | 'idle' | 'offline' | 'mengirim' | 'menunggu';

/** "selesai" shows for a moment after the last item has gone out. */
export type TampilanSinkron = MoodSinkron | 'selesai';

export const jumlahGagal = ({ fotoFailed, mutationFailed }: SyncPendingCount): number => fotoFailed + mutationFailed;

export function tentukanMood(counts: SyncPendingCount, online: boolean): MoodSinkron {
  if (jumlahGagal(counts) > 0) return 'gagal';
  if (counts.total === 0) return 'idle';
  if (!online) return 'offline';
  return counts.inFlight > 0 ? 'mengirim' : 'menunggu';
}

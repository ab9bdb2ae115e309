import { JEDA_NANTI_MS } from '@/features/auth/masuk-ulang';
import type { SessionUser } from '@/shared/auth/schemas';
import type { SyncPendingCount } from '@/shared/sync/pending-count';

type Hitungan = Pick<SyncPendingCount, 'mutation' | 'foto' | 'fotoHeld' | 'mutationFailed' | 'fotoFailed' | 'milik'>;

export interface Keadaan {
  jenis: 'beres' | 'menunggu' | 'gagal' | 'tanpa-sinyal';
  judul: string;
  keterangan: string;
}

/** Says "data" and not "laporan": one report is two changes, its content and its submission. */
function gabung(perubahan: number, foto: number): string {
  return [perubahan > 0 && `${perubahan} data`, foto > 0 && `${foto} foto`].filter(Boolean).join(' dan ');
}

/** Describes what is still unsent. Until this user's queues have been counted, it never says that all is sent. */
export function keadaanKirim(userId: string, hitungan: Hitungan): Keadaan {
  const { mutation, foto, fotoHeld, mutationFailed, fotoFailed, milik } = hitungan;
  if (milik !== userId) {
    return { jenis: 'menunggu', judul: 'Memeriksa data di HP ini…', keterangan: 'Jangan tutup aplikasi dulu.' };
  }
  // The photos of a refused report don't go by themselves, so they count as failed with it.
  const menunggu = gabung(mutation, foto - fotoHeld);
  const gagal = gabung(mutationFailed, fotoFailed + fotoHeld);
  if (gagal) {
    return {
      jenis: 'gagal',
      judul: `${gagal} gagal terkirim`,
      keterangan: `Datanya masih ada di HP ini.${menunggu && ` ${menunggu} lain menunggu dikirim.`}`,
    };
  }
  if (menunggu) {
    return {
      jenis: 'menunggu',
      judul: `${menunggu} menunggu dikirim`,
      keterangan: 'Tersimpan di HP ini dan dikirim otomatis begitu ada sinyal.',
    };
  }
  return { jenis: 'beres', judul: 'Semua sudah terkirim', keterangan: 'Tidak ada laporan atau foto yang menunggu.' };
}

/** Describes a problem with the network or the session. Returns null when there is none. */
export function keadaanSesi(sesi: {
  tersambung: boolean;
  sesiServer: boolean;
  butuhPassword: boolean;
}): Keadaan | null {
  if (!sesi.tersambung) {
    return {
      jenis: 'tanpa-sinyal',
      judul: 'Tidak ada sinyal',
      keterangan: 'Aplikasi tetap bisa dipakai. Data dikirim saat sinyal kembali.',
    };
  }
  if (sesi.sesiServer) return null;
  return sesi.butuhPassword
    ? {
        jenis: 'gagal',
        judul: 'Belum masuk ke server',
        keterangan: `Data belum bisa dikirim. Password diminta lagi dalam ${JEDA_NANTI_MS / 60_000} menit, atau begitu aplikasi ditutup lalu dibuka.`,
      }
    : { jenis: 'menunggu', judul: 'Menyambung ke server', keterangan: 'Data dikirim setelah tersambung.' };
}

/** The smallest unit that the user belongs to. "ALL" names no unit, so the level above it is taken. */
export function unitKerja({ subUlp, ulp, up3 }: Pick<SessionUser, 'subUlp' | 'ulp' | 'up3'>): string | null {
  return [subUlp, ulp, up3].find((unit) => unit && unit.toUpperCase() !== 'ALL') ?? null;
}

/** The greeting for this time of day, in the phone's own time zone and not in WITA. */
export function getGreeting(sekarang: Date): string {
  const jam = sekarang.getHours();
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

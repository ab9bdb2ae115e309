export type ModeBanner = 'syncing' | 'offline' | 'failed' | 'done' | null;

export const IDLE_HIDE_MS = 8000;
export const TAHAN_SELESAI_MS = 2500;

interface Hitungan {
  /** Work that is still to be delivered. */
  antre: number;
  /** Work that will not be delivered without help. */
  gagal: number;
  online: boolean;
}

/** Waiting work outranks failed work, and "done" needs work that was waiting just before. */
export function hitungModeBanner({ antre, gagal, online, prevAntre }: Hitungan & { prevAntre: number }): ModeBanner {
  if (antre > 0) return online ? 'syncing' : 'offline';
  if (gagal > 0) return 'failed';
  return prevAntre > 0 ? 'done' : null;
}

type Terhitung = Record<'foto' | 'fotoHeld' | 'crud' | 'mutation', number>;

/** The work that goes by itself. Photos behind a refused change don't. */
export const hitungAntre = ({ foto, fotoHeld, crud, mutation }: Terhitung) => foto - fotoHeld + crud + mutation;

interface Penyembunyian {
  /** The mode that the user has closed. */
  dismissed: ModeBanner;
  idleHidden: boolean;
}

/** "done" is never hidden. */
export function terapkanPenyembunyian(mode: ModeBanner, { dismissed, idleHidden }: Penyembunyian): ModeBanner {
  return mode !== 'done' && (mode === dismissed || idleHidden) ? null : mode;
}

export interface MasukanBanner extends Hitungan {
  /** Changes when work was deleted on the phone. A count that falls with it says nothing of a delivery. */
  tandaBuang: number;
}

export interface KeadaanBanner extends Penyembunyian {
  masukan: MasukanBanner;
  tampil: ModeBanner;
}

function turunkan(keadaan: KeadaanBanner, prevAntre = 0): KeadaanBanner {
  const mode = hitungModeBanner({ ...keadaan.masukan, prevAntre });
  const ditahan = mode === null && keadaan.tampil === 'done';
  return { ...keadaan, tampil: ditahan ? 'done' : terapkanPenyembunyian(mode, keadaan) };
}

export const bannerAwal = (masukan: MasukanBanner): KeadaanBanner =>
  turunkan({ masukan, tampil: null, dismissed: null, idleHidden: false });

/**
 * A change brings a banner back that hid by itself. One that the user closed stays away until its reason is over, or something
 * else has failed.
 */
export function bannerSetelahBerubah(keadaan: KeadaanBanner, masukan: MasukanBanner): KeadaanBanner {
  const { dismissed, masukan: lama } = keadaan;
  const berakhir =
    (dismissed === 'offline' && masukan.online) ||
    (dismissed === 'syncing' && masukan.antre === 0) ||
    (dismissed === 'failed' && (masukan.gagal === 0 || masukan.gagal > lama.gagal));
  const prevAntre = masukan.tandaBuang === lama.tandaBuang ? lama.antre : 0;
  return turunkan({ ...keadaan, masukan, dismissed: berakhir ? null : dismissed, idleHidden: false }, prevAntre);
}

export const bannerSetelahDitutup = (keadaan: KeadaanBanner): KeadaanBanner =>
  turunkan({ ...keadaan, dismissed: keadaan.tampil });

/** The shown mode has had its time on the screen. */
export const bannerSetelahWaktunya = (keadaan: KeadaanBanner): KeadaanBanner =>
  turunkan(keadaan.tampil === 'done' ? { ...keadaan, tampil: null } : { ...keadaan, idleHidden: true });

export function teksBanner(mode: NonNullable<ModeBanner>, { antre, gagal }: Hitungan): string {
  switch (mode) {
    case 'syncing':
      return `Menyinkronkan ${antre} item…`;
    case 'offline':
      return `Offline · ${antre} item menunggu`;
    case 'failed':
      return `${gagal} item gagal terkirim · ketuk untuk periksa`;
    case 'done':
      return 'Semua data tersinkron';
    default:
      return mode satisfies never;
  }
}

export type ModeGelombang = 'offline' | 'download' | 'sync';

/** Failed work alone gives no mode, since nothing is being sent. */
export function modeGelombang(kini: { antre: number; online: boolean; downloading: boolean }): ModeGelombang | null {
  if (kini.antre > 0 && !kini.online) return 'offline';
  if (kini.downloading) return 'download';
  return kini.antre > 0 ? 'sync' : null;
}

import type { Role } from '@/shared/auth/roles';
import { nomorHari, tambahHari } from '@/shared/util/hari-teks';
import { dateStringWita, toInstant } from '@/shared/util/wita';

import type { SesiInspeksi, StatusSesi } from '../rekaman';

/** Who manages the sessions of others, and who restores or finally deletes a cancelled one. */
export const PERAN_PENGELOLA_SESI: readonly Role[] = ['TL_ULP', 'TL_UP3', 'KOORDINATOR', 'ADMIN'];
export const PERAN_PULIHKAN_HAPUS_SESI: readonly Role[] = ['TL_ULP', 'TL_UP3', 'ADMIN'];

/** How many days back a session may still go on, or take results from a manager. */
export const KELOLA_MUNDUR_HARI = 60;
/** A session runs on its day and the two after it. */
export const MASA_SESI_HARI = 3;

type Teks = string | null | undefined;

/** The user's own session, or one that their role manages. */
export type HakKelolaSesi = 'pemilik' | 'pengelola';

const termasuk = (peran: readonly string[], role: Teks) => peran.includes((role ?? '').toUpperCase());
const dariHp = (sumber: Teks) => !sumber || sumber === 'HP';

function dalamJangkauan(tanggal: string, hariIni: string): boolean {
  const umur = nomorHari(hariIni) - nomorHari(tanggal);
  return umur >= 0 && umur <= KELOLA_MUNDUR_HARI;
}

export function hakKelolaSesiHp({
  status,
  milikSendiri,
  role,
}: {
  status: StatusSesi;
  milikSendiri: boolean;
  role: Teks;
}): HakKelolaSesi | null {
  if (status === 'DIBATALKAN') return null;
  if (milikSendiri) return 'pemilik';
  return termasuk(PERAN_PENGELOLA_SESI, role) ? 'pengelola' : null;
}

interface KeadaanSesi {
  hak: HakKelolaSesi | null;
  jumlahHasil: number;
  /** A finding of the session has moved on from OPEN. */
  temuanBerjalan: boolean;
  role: Teks;
  status: StatusSesi;
}

/** A session without results can only be deleted, one with results only cancelled. */
export function aksiKelolaSesiHp({ hak, jumlahHasil, temuanBerjalan, role, status }: KeadaanSesi) {
  const adaHasil = jumlahHasil > 0;
  return {
    hapus: hak !== null && !adaHasil && (hak === 'pemilik' || status !== 'AKTIF'),
    batal: hak !== null && adaHasil && (!temuanBerjalan || termasuk(PERAN_PENGELOLA_SESI, role)),
    ubah: hak !== null,
  };
}

type Masa = Pick<SesiInspeksi, 'tanggalInspeksi' | 'dilanjutkanAt'>;

/** The first day of the session's present run: its own day, or that of its last continuation. */
export function hariJalanSesiHp({ tanggalInspeksi, dilanjutkanAt }: Masa): string {
  const dilanjutkan = dilanjutkanAt ? dateStringWita(toInstant(dilanjutkanAt)) : '';
  return dilanjutkan > tanggalInspeksi ? dilanjutkan : tanggalInspeksi;
}

export const hariAkhirSesiHp = (sesi: Masa): string => tambahHari(hariJalanSesiHp(sesi), MASA_SESI_HARI - 1);

export const dalamMasaSesiHp = (sesi: Masa, hariIni: string): boolean =>
  hariIni >= hariJalanSesiHp(sesi) && hariIni <= hariAkhirSesiHp(sesi);

interface PerluAlasan {
  tanggal: string;
  hariIni: string;
  milikSendiri: boolean;
  dilanjutkanAt?: Teks;
}

export function perluAlasanKelolaHp({ tanggal, hariIni, milikSendiri, dilanjutkanAt }: PerluAlasan): boolean {
  if (!milikSendiri) return true;
  return tanggal !== hariIni && !dalamMasaSesiHp({ tanggalInspeksi: tanggal, dilanjutkanAt }, hariIni);
}

interface SesiLain {
  hak: HakKelolaSesi | null;
  milikSendiri: boolean;
  status: StatusSesi;
  tanggalInspeksi: string;
  sumber?: Teks;
  objek?: Teks;
  hariIni: string;
}

/** What a manager may do in the place of the session's officer. */
export function kuasaSesiLainHp({ hak, milikSendiri, status, tanggalInspeksi, sumber, objek, hariIni }: SesiLain) {
  const pengelola = hak === 'pengelola' && !milikSendiri;
  const terjangkau = dalamJangkauan(tanggalInspeksi, hariIni);
  return {
    tambahHasil: pengelola && status !== 'DIBATALKAN' && objek !== 'GARDU' && (dariHp(sumber) || terjangkau),
    lanjut: pengelola && bisaDilanjutkan({ status, tanggalInspeksi, sumber }, hariIni),
    selesai: pengelola && status === 'AKTIF',
  };
}

export const hakPulihkanSesiHp = ({ status, role }: { status: StatusSesi; role: Teks }): boolean =>
  status === 'DIBATALKAN' && termasuk(PERAN_PULIHKAN_HAPUS_SESI, role);

export const hakHapusPermanenSesiHp = ({
  status,
  role,
  milikSendiri,
}: {
  status: StatusSesi;
  role: Teks;
  milikSendiri: boolean;
}): boolean => status === 'DIBATALKAN' && (milikSendiri || termasuk(PERAN_PULIHKAN_HAPUS_SESI, role));

/** Whether an ended session may go on. One that was recorded after the fact never does. */
export function bisaDilanjutkan(
  { status, tanggalInspeksi, sumber }: { status: StatusSesi; tanggalInspeksi: string; sumber?: Teks },
  hariIni: string,
): boolean {
  const berakhir = status === 'SELESAI' || status === 'DITUTUP_OTOMATIS';
  return berakhir && dariHp(sumber) && dalamJangkauan(tanggalInspeksi, hariIni);
}

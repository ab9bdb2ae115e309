/*
 * Turns the state of one person's own summary into texts: a subtitle from role and unit, and what
 * stands in the frame when there are no figures yet.
 */
import { labelPeranTampil, type Role } from '@/shared/auth/roles';
import { gabungTeks } from '@/shared/util/teks';

import { titel } from '../../aturan/angka';
import { ulpSendiri } from '../../aturan/cakupan';

/** Who looks at their own summary. */
export interface Akun {
  id: string;
  role: Role;
  ulp: string | null;
}

export function subjudulPribadi(awal: string, { role, ulp }: Akun, akhir?: string): string {
  // An account's "ULP Kota" comes out as "ULP Kota", not "ULP ULP Kota". Without a unit, the empty
  // value goes on to `gabungTeks` and no bare "ULP" is written.
  const unit = titel(ulpSendiri(ulp));
  return gabungTeks(' · ', [awal, labelPeranTampil(role), unit && `ULP ${unit}`, akhir]);
}

interface KeadaanMuat {
  siap: boolean;
  memuat: boolean;
  gagal: boolean;
  terhubung: boolean;
}

/** What the frame shows of a summary that is read from the server only. */
export function keadaanPribadi({ siap, memuat, gagal, terhubung }: KeadaanMuat) {
  // Checked first, so that figures on the screen stay there while they are loaded again or when
  // that fails.
  if (siap) return 'siap';
  if (memuat) return 'memuat';
  // `gagal` is passed on as it is: a query that is switched off without a connection hasn't
  // failed.
  return terhubung
    ? { gagal, judul: 'Ringkasan belum bisa dimuat', pesan: 'Coba lagi beberapa saat lagi.' }
    : {
        gagal,
        judul: 'Tanpa koneksi',
        pesan: 'Ringkasan kerja dibaca langsung dari server. Sambungkan internet lalu coba lagi.',
      };
}

export const CATATAN_OFFLINE = 'Tanpa koneksi — angka di bawah dari pemuatan terakhir.';

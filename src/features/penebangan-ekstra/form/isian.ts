import * as v from 'valibot';

import { EKSEKUTOR_KOSONG, periksaEksekutor, type IsianEksekutor } from '@/components/laporan/form/eksekutor';
import {
  untukSkema,
  vegetasiBaru,
  vegetasiDariLaporan,
  type IsianVegetasi,
} from '@/components/laporan/form/isian-vegetasi';
import { wajibFoto } from '@/components/laporan/form/periksa';
import type { SessionUser } from '@/shared/auth/schemas';
import { penebanganEkstraCreateSchema, type PenebanganEkstra } from '@/shared/schemas/penebangan-ekstra';

import { TEMPAT_FOTO } from '../aturan';

export interface IsianTebang extends IsianVegetasi, IsianEksekutor {
  diameter: string;
}

export type Pelapor = Pick<SessionUser, 'role' | 'subUlp'> | null;

/**
 * A service crew reports for the sub-ULP of its account, or names one where the account has none. A tree crew has none. All others may
 * name one.
 */
export function aturanSubUlp(user: Pelapor): 'dari-akun' | 'wajib' | 'tanpa' | 'opsional' {
  if (user?.role === 'YANTEK') return user.subUlp?.trim() ? 'dari-akun' : 'wajib';
  return user?.role === 'HAR_ROW' ? 'tanpa' : 'opsional';
}

export const isianBaru = (hariIni: string): IsianTebang => ({
  ...vegetasiBaru(hariIni),
  ...EKSEKUTOR_KOSONG,
  diameter: '',
});

export function isianDariLaporan(laporan: PenebanganEkstra, hariIni: string): IsianTebang {
  const vegetasi = vegetasiDariLaporan(
    { ...laporan, jumlah: laporan.jumlahPohon, catatan: laporan.keterangan },
    hariIni,
  );
  return { ...vegetasi, ...EKSEKUTOR_KOSONG, diameter: laporan.diameter ?? '' };
}

function periksaKolom(isian: IsianTebang): string | null {
  const masalah = v.safeParse(penebanganEkstraCreateSchema, untukSkema(isian)).issues?.[0];
  if (!masalah) return isian.penyulang.trim() ? null : 'Penyulang wajib diisi';
  if (!['latitude', 'longitude'].includes(v.getDotPath(masalah) ?? '')) return masalah.message || 'Input belum lengkap';
  return 'Koordinat wajib diisi — pakai GPS Saat Ini, Peta, atau ketik manual';
}

export function periksaBaru(isian: IsianTebang, user: Pelapor): string | null {
  // A sub-ULP is chosen under its ULP. Where that is missing too, periksaKolom asks for it first.
  if (aturanSubUlp(user) === 'wajib' && isian.ulp && !isian.subUlp.trim()) return 'Sub-ULP wajib';
  return periksaEksekutor(user?.role, isian) ?? periksaKolom(isian) ?? wajibFoto(isian, ...TEMPAT_FOTO);
}

import type { IzinGaleri } from '@/shared/foto/album/izin';
import type { BundelServer } from '@/shared/map/offline/bundel';
import type { PilihanModeRingan } from '@/shared/ui/mode-ringan';
import { fmtDesimal } from '@/shared/util/angka';
import { gabungTeks } from '@/shared/util/teks';
import { formatUkuran } from '@/shared/util/ukuran-berkas';

/** The mark at the end of a row: green for what is done, yellow for what the user should do. */
export interface Tanda {
  label: string;
  ok: boolean;
}

export interface IsiBaris {
  desc: string;
  tanda: Tanda | null;
}

export const KOSONG = '—';

/** The first letters of the first two words. */
export function inisial(nama: string): string {
  const kata = nama.trim().split(/\s+/).slice(0, 2);
  return kata.map((satu) => ([...satu][0] ?? '').toUpperCase()).join('') || KOSONG;
}

export function teksUnit({ up3, ulp }: { up3?: string | null; ulp?: string | null }): string {
  return gabungTeks(' · ', [up3 && `UP3 ${up3}`, ulp && `ULP ${ulp}`]);
}

export const ringkasDeviceId = (id: string): string => `${id.slice(0, 8)}…${id.slice(-4)}`;

interface Perangkat {
  pilihan: PilihanModeRingan;
  /** Bytes. */
  ram: number | null;
  /** What the phone gets when the user chooses nothing. */
  otomatis: boolean;
}

export function teksModeRingan({ pilihan, ram, otomatis }: Perangkat): string {
  const teksRam = ram === null ? 'RAM tidak terbaca' : `RAM ${fmtDesimal(ram / 1e9, 1)} GB`;
  const cara = pilihan === 'otomatis' ? 'otomatis' : `diatur manual · otomatis: ${otomatis ? 'nyala' : 'mati'}`;
  return `Kamera & peta lebih ringan untuk HP lambat — ${cara} (${teksRam})`;
}

export type KeadaanGaleri = 'mati' | 'dicabut' | 'terbatas' | 'nyala';

export function keadaanGaleri(simpanKeGaleri: boolean, izin: IzinGaleri | null): KeadaanGaleri {
  if (!simpanKeGaleri) return 'mati';
  if (izin?.status === 'ditolak' || izin?.status === 'tidak-tersedia') return 'dicabut';
  return izin?.status === 'terbatas' ? 'terbatas' : 'nyala';
}

export const TEKS_GALERI: Record<KeadaanGaleri, string> = {
  mati: 'Foto kamera in-app hanya tersimpan di dalam aplikasi',
  dicabut: 'Izin galeri dicabut — foto TIDAK tersimpan. Ketuk untuk mengizinkan lagi',
  terbatas: 'Foto kamera in-app (berstempel) tersimpan di galeri, tanpa album (izin terbatas)',
  nyala: 'Foto kamera in-app (sudah berstempel) ikut tersimpan di album Dorirur',
};

interface StatusPeta {
  isReady: boolean;
  local: Pick<BundelServer, 'label'> | null;
  server: Pick<BundelServer, 'sizeBytes'> | null | undefined;
}

/** A map that is known already has its mark while the other half of the status is still loading. */
export function barisPeta({ isReady, local, server }: StatusPeta): IsiBaris {
  const teks = (siap: string) => (isReady ? siap : 'Memuat…');
  if (local) return { desc: teks(`Tersimpan · ${local.label}`), tanda: { label: 'Tersimpan', ok: true } };
  if (!server) return { desc: teks('Belum ada paket peta untuk wilayah ini'), tanda: null };
  return { desc: teks(`Belum diunduh · ${formatUkuran(server.sizeBytes)}`), tanda: { label: 'Unduh', ok: false } };
}

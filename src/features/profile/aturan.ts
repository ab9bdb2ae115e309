import type { JenisFokus } from '@/features/fokus/peran';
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

/** Without an answer of the server's, there may well be a map. */
const PETA_TAK_DIKETAHUI = 'Peta di server belum bisa diperiksa. Periksa koneksi internet.';

interface StatusPeta {
  isReady: boolean;
  local: Pick<BundelServer, 'label'> | null;
  /** The installed map is that of another unit. */
  isUnitLain: boolean;
  server: Pick<BundelServer, 'sizeBytes'> | null | undefined;
}

/** A map that is known already has its mark while the other half of the status is still loading. */
export function barisPeta({ isReady, local, isUnitLain, server }: StatusPeta): IsiBaris {
  const teks = (siap: string) => (isReady ? siap : 'Memuat…');
  if (local && !isUnitLain)
    return { desc: teks(`Tersimpan · ${local.label}`), tanda: { label: 'Tersimpan', ok: true } };
  if (server === undefined) return { desc: teks(PETA_TAK_DIKETAHUI), tanda: null };
  if (!server) return { desc: teks('Belum ada paket peta untuk wilayah ini'), tanda: null };
  return { desc: teks(`Belum diunduh · ${formatUkuran(server.sizeBytes)}`), tanda: { label: 'Unduh', ok: false } };
}

/** Stands in the place of the server's map while there is none to show. */
export function kabarTanpaPeta({ isReady, server }: Pick<StatusPeta, 'isReady' | 'server'>): string {
  if (server === null) return 'Belum ada bundle aktif untuk ULP Anda. Hubungi admin.';
  return isReady ? PETA_TAK_DIKETAHUI : 'Memuat…';
}

const TEKS_MODE_FOKUS: Record<JenisFokus, string> = {
  eksekutor: 'Beranda hanya menampilkan tugas Anda, dipandu sampai laporan terkirim.',
  inspeksi: 'Beranda hanya menampilkan segmen, gardu, dan temuan yang perlu Anda kerjakan.',
};

export const teksModeFokus = (jenis: JenisFokus, wajib: boolean): string =>
  wajib
    ? 'Wajib untuk peran Anda — Beranda selalu menampilkan pekerjaan yang perlu Anda kerjakan.'
    : TEKS_MODE_FOKUS[jenis];

const TEKS_PENGINGAT: Record<JenisFokus, string> = {
  eksekutor: 'Aktif · ringkasan 07.00, jelang tenggat 13.00',
  inspeksi: 'Aktif · ringkasan 07.00, sesi patroli terbuka 16.00',
};

/** `izin` is null where nothing can be scheduled. */
export function barisPengingat(jenis: JenisFokus, izin: boolean | null): IsiBaris {
  if (izin === null) return { desc: 'Browser tidak bisa mengingatkan. Pakai aplikasi di HP Android.', tanda: null };
  if (izin) return { desc: TEKS_PENGINGAT[jenis], tanda: { label: 'Aktif', ok: true } };
  return {
    desc: 'Izin notifikasi belum diberikan — mode fokus jalan tanpa pengingat. Ketuk untuk mengizinkan',
    tanda: { label: 'Izinkan', ok: false },
  };
}

/** Null until the queue was looked at since the app started. */
export function barisSiapOffline(ringkas: { tersimpan: number; total: number } | null): IsiBaris {
  if (!ringkas) return { desc: 'Detail tugas & foto rujukan diunduh saat ada sinyal', tanda: null };
  const { tersimpan, total } = ringkas;
  if (total === 0) return { desc: 'Tidak ada tugas untuk disimpan', tanda: null };
  const siap = tersimpan >= total;
  return {
    desc: `${tersimpan} dari ${total} tugas tersimpan di HP`,
    tanda: { label: siap ? 'Siap' : 'Sebagian', ok: siap },
  };
}

import type { PowerSyncStatusSnapshot } from '@/shared/replica/status';
import { fmtBulat } from '@/shared/util/angka';
import { isPlainObject, parseJson } from '@/shared/util/json';

/** How the user got past the first-sync gate. */
export type JalurMasuk = 'dilewati' | 'langsung' | 'setelah-sinkron-pertama';

export interface KeadaanGerbang {
  /** The replica has opened. */
  siap: boolean;
  /** Why it has not. */
  dbGagal: string | null;
  /** The first download has just finished. */
  selesai: boolean;
  online: boolean;
  ps: PowerSyncStatusSnapshot;
}

export type TahapGerbang = 'db-gagal' | 'membuka' | 'selesai' | 'offline' | 'terganggu' | 'menyambung' | 'mengunduh';

interface KabarGerbang {
  tahap: TahapGerbang;
  judul: string;
  uraian: string;
}

/** The server's own sentence, which the sync client reports as 'HTTP Too Many Requests: {"error":"…"}'. */
function kalimatServer(galat: string): string {
  const mulai = galat.indexOf('{');
  const isi = mulai < 0 ? undefined : parseJson(galat.slice(mulai));
  const kalimat = isPlainObject(isi) ? [isi.message, isi.error].find((teks) => typeof teks === 'string') : undefined;
  return typeof kalimat === 'string' && kalimat ? kalimat : galat;
}

/** What the first-sync screen says about where things stand. */
export function kabarGerbang({ siap, dbGagal, selesai, online, ps }: KeadaanGerbang): KabarGerbang {
  if (!siap && dbGagal !== null) {
    return {
      tahap: 'db-gagal',
      judul: 'Basis data lokal tidak terbuka',
      uraian: `${dbGagal} Biasanya karena penyimpanan ponsel penuh. Kosongkan ruang lalu buka ulang aplikasi, atau lanjutkan tanpa data offline — daftar akan dimuat dari server selama ada sinyal.`,
    };
  }
  if (!siap) return { tahap: 'membuka', judul: 'Membuka basis data', uraian: 'Sebentar…' };
  if (selesai) return { tahap: 'selesai', judul: 'Data siap', uraian: 'Sinkron pertama selesai. Membuka aplikasi…' };
  if (!online) {
    return {
      tahap: 'offline',
      judul: 'Tidak ada koneksi',
      uraian: 'Data awal belum terunduh. Sambungkan ke internet, lalu unduhan berlanjut otomatis.',
    };
  }
  if (ps.downloadError) {
    return { tahap: 'terganggu', judul: 'Unduhan terganggu', uraian: kalimatServer(ps.downloadError) };
  }
  if (!ps.connected) {
    return { tahap: 'menyambung', judul: 'Menyambung ke server', uraian: 'Meminta akses sinkron ke server…' };
  }
  return {
    tahap: 'mengunduh',
    judul: 'Menyiapkan data awal',
    uraian:
      'Mengunduh data aset dan master ke perangkat. Hanya sekali, setelah itu aplikasi bisa dipakai tanpa sinyal.',
  };
}

/** "1.234 / 56.789 operasi", or null as long as the size of the download is unknown. */
export function teksOperasi(ps: Pick<PowerSyncStatusSnapshot, 'progressCurrent' | 'progressTotal'>): string | null {
  return ps.progressTotal ? `${fmtBulat(ps.progressCurrent ?? 0)} / ${fmtBulat(ps.progressTotal)} operasi` : null;
}

/** The part of the first download that has arrived, from 0 to 1, and the words beside it. */
export function kemajuanGerbang({ siap, selesai, online, ps }: KeadaanGerbang): { bagian: number; teks: string } {
  const menunggu = siap && online && !ps.downloadError && !selesai;
  return {
    bagian: selesai ? 1 : Math.min(1, Math.max(0, ps.progress ?? 0)),
    teks: teksOperasi(ps) ?? (menunggu ? 'Menunggu daftar unduhan…' : ''),
  };
}

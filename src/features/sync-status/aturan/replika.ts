import { CATEGORY_LABEL, sumRowCounts, type PsTableCategory, type PsTableStat } from '@/shared/replica/statistik';
import type { PowerSyncStatusSnapshot } from '@/shared/replica/status';

export type KeadaanReplika = 'offline' | 'galat' | 'berjalan' | 'tersinkron' | 'menunggu';

interface KabarReplika {
  keadaan: KeadaanReplika;
  label: string;
  hint: string;
}

/** What the monitor says of the replica as a whole. */
export function kabarReplika(ps: PowerSyncStatusSnapshot, { online }: { online: boolean }): KabarReplika {
  if (!online)
    return { keadaan: 'offline', label: 'Offline', hint: 'Sedang tanpa koneksi. Sync tertunda sampai online.' };
  const galat = ps.downloadError ?? ps.uploadError;
  if (galat !== null) return { keadaan: 'galat', label: 'Error', hint: galat || 'Ada error sync.' };
  if (ps.downloading || ps.uploading) {
    const hint = ps.downloading ? 'Mendownload data dari server...' : 'Mengupload perubahan...';
    return { keadaan: 'berjalan', label: 'Sedang sync', hint };
  }
  if (!ps.connected) return { keadaan: 'menunggu', label: 'Menyambung', hint: 'Sedang menyambung ke server...' };
  return ps.hasSynced
    ? { keadaan: 'tersinkron', label: 'Tersinkron', hint: 'Semua data terkini. Perubahan otomatis di-sync.' }
    : { keadaan: 'menunggu', label: 'Belum sinkron', hint: 'Sudah tersambung tapi data awal belum lengkap.' };
}

export interface KelompokTabel {
  category: PsTableCategory;
  label: string;
  tabel: PsTableStat[];
  jumlah: number;
  adaGalat: boolean;
}

const URUTAN: readonly PsTableCategory[] = ['aset', 'sub_aset', 'master'];

export function kelompokkanTabel(stats: readonly PsTableStat[]): KelompokTabel[] {
  return URUTAN.flatMap((category) => {
    const tabel = stats.filter(({ meta }) => meta.category === category);
    if (tabel.length === 0) return [];
    const adaGalat = tabel.some(({ error }) => error !== null);
    return [{ category, label: CATEGORY_LABEL[category], tabel, jumlah: sumRowCounts(tabel), adaGalat }];
  });
}

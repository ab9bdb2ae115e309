import { formatUkuran } from '@/shared/util/ukuran-berkas';

const KIB = 1024;
export const MIB = 1024 * KIB;
export const GIB = 1024 * MIB;

/** The free space in the storage banner: "512 KB", "300 MB", "1.5 GB". */
export function teksSisaRuang(bytes: number | null): string {
  if (bytes === null) return '—';
  if (bytes < MIB) return `${Math.round(bytes / KIB)} KB`;
  if (bytes < GIB) return `${Math.round(bytes / MIB)} MB`;
  return `${(bytes / GIB).toFixed(1)} GB`;
}

/** A size in the diagnostic report: "512 B", "1.5 KB", "1.00 MB". */
export function fmtBytes(bytes: number): string {
  return bytes < MIB ? formatUkuran(bytes) : `${(bytes / MIB).toFixed(2)} MB`;
}

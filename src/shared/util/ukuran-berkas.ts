const KB = 1024;
const MB = 1024 * KB;
const GB = 1024 * MB;

/** A count of bytes as "512 B", "1.5 KB", "12.0 MB" or "1.25 GB". */
export function formatUkuran(bytes: number): string {
  if (bytes < KB) return `${bytes} B`;
  if (bytes < MB) return `${(bytes / KB).toFixed(1)} KB`;
  return bytes < GB ? `${(bytes / MB).toFixed(1)} MB` : `${(bytes / GB).toFixed(2)} GB`;
}

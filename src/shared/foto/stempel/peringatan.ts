import { recordActivity } from '@/shared/db/sync-activity';

/** The form's warning about the photos that go out without a stamp, named by their labels. Null when there are none. */
export function watermarkWarning(labels: readonly string[]): string | null {
  if (labels.length === 0) return null;
  const daftar = [...new Set(labels)].join(', ');
  return `Watermark gagal dipasang pada foto ${daftar}. Foto tetap terkirim, tapi tanpa stempel waktu & lokasi.`;
}

/** Notes a missing stamp in the sync history. `ref` is the report's id. */
export function notifyWatermarkError(label: string, ref?: string | null): void {
  void recordActivity('watermark_failed', false, {
    message: `Foto ${label} terkirim tanpa stempel waktu & lokasi`,
    ref,
  });
}

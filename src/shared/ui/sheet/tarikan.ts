import type { DragLimits } from '@/platform/sheet/types';

export type DragToClose = 'grabber' | 'anywhere' | 'off';

/** The offset of a closed sheet, which is below any screen. */
export const PARKIR = 1000;

/** The sheet reaches this far below the screen, so that lifting it never shows a gap. */
export const KAIN_BAWAH = 40;

export const BATAS_GESER: DragLimits = { down: 15, sideways: 20 };

const SKALA_KARET = 120;
const JARAK_TUTUP = 120;
const LAJU_TUTUP = 800;

/** Where the sheet stands when it is pulled this far. Upwards it gives way like rubber, or not at all. */
export function posisiTarikan(tarikan: number, dragToClose: DragToClose): number {
  'worklet';
  if (tarikan >= 0) return tarikan;
  return dragToClose === 'grabber' ? -KAIN_BAWAH * (1 - 1 / (1 - tarikan / SKALA_KARET)) : 0;
}

/** Whether a drag closes the sheet, by its distance in pixels and its speed in pixels per second. */
export function tarikanMenutup(jarak: number, laju: number): boolean {
  'worklet';
  return jarak > JARAK_TUTUP || laju > LAJU_TUTUP;
}

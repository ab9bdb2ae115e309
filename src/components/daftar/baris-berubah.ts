import { LIST_CELL } from '@/platform/list-cell';

/** Props of every recycling list whose rows change. Without the first, it follows the row that was in view. */
export const BARIS_BERUBAH = {
  maintainVisibleContentPosition: { disabled: true },
  CellRendererComponent: LIST_CELL,
};

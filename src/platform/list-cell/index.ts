import type { ListCell } from './types';

export const LIST_CELL: ListCell = undefined;

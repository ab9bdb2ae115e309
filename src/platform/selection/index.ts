import { hasCheckMark } from './check-mark';
import type { SelectionProps } from './types';

export const selectionProps: SelectionProps = (role, selected) =>
  hasCheckMark(role) ? { 'aria-checked': selected } : { 'aria-selected': selected };

import { hasCheckMark } from './check-mark';
import type { SelectionProps } from './types';

/** A browser announces `aria-selected` only for the members of a set, such as tabs. */
export const selectionProps: SelectionProps = (role, selected) => {
  if (selected === undefined) return {};
  if (role === 'button') return { 'aria-pressed': selected };
  return hasCheckMark(role) ? { 'aria-checked': selected } : { 'aria-selected': selected };
};

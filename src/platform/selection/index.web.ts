import type { SelectionProps } from './types';

const WITH_CHECK_MARK = ['radio', 'checkbox', 'switch'];

/** A browser announces `aria-selected` only for the members of a set, such as tabs. */
export const selectionProps: SelectionProps = (role, selected) => {
  if (selected === undefined) return {};
  if (role === 'button') return { 'aria-pressed': selected };
  return WITH_CHECK_MARK.includes(role) ? { 'aria-checked': selected } : { 'aria-selected': selected };
};

import type { SelectionProps } from './types';

export const selectionProps: SelectionProps = (_role, selected) => ({ 'aria-selected': selected });

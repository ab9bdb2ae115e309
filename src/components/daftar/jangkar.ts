/** For a list's `maintainVisibleContentPosition`. Without it, a list whose rows change follows the row that was in view. */
export const TANPA_JANGKAR = { disabled: true };

import type { UseInputName } from './types';

/** In a browser the input's `aria-label` is enough. */
export const useInputName: UseInputName = () => ({ props: {}, label: null });

import type { ReactNode } from 'react';
import type { TextInputProps } from 'react-native';

/**
 * Lets a screen reader name a text input, whatever is in it. The props go to the input, and the label stands beside it, where
 * nobody sees it. The name itself stays on the input as its `aria-label`.
 */
export type UseInputName = (name: string | undefined) => {
  props: Pick<TextInputProps, 'aria-labelledby'>;
  label: ReactNode;
};

import type { Ref } from 'react';
import type { TextInput, TextInputProps } from 'react-native';

/** How much of the window's lower edge the on-screen keyboard covers; 0 while it is hidden. */
export type UseKeyboardHeight = () => number;

/**
 * For a text input that has the focus as soon as it appears, also in a window of its own. Returns the props that do it, in
 * place of its own `ref`.
 */
export type UseAutoFocus = (
  autoFocus: boolean | undefined,
  ref: Ref<TextInput> | undefined,
) => { autoFocus?: boolean; ref?: Ref<TextInput> };

/** Props for what belongs to a text input, such as its list of hits: a tap there leaves the focus in the input. */
export interface KeepFocus {
  onMouseDown?: (press: { preventDefault: () => void }) => void;
}

/** Props for a text input of one line whose text isn't at the left, so that a swipe that begins on it scrolls what it stands in. */
export type AlignedInput = Pick<TextInputProps, 'multiline' | 'submitBehavior' | 'textAlignVertical'>;

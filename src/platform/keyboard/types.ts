/** How much of the window's lower edge the on-screen keyboard covers; 0 while it is hidden. */
export type UseKeyboardHeight = () => number;

/** Props for what belongs to a text input, such as its list of hits: a tap there leaves the focus in the input. */
export interface KeepFocus {
  onMouseDown?: (press: { preventDefault: () => void }) => void;
}

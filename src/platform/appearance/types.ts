export type ColorScheme = 'light' | 'dark';

/** Functions rather than methods, so that a hook can take them as they are. */
export interface Appearance {
  /** The phone's scheme, or the one the app asked for. Null when the phone doesn't say. */
  scheme: () => ColorScheme | null;
  subscribe: (listener: () => void) => () => void;
  /** Makes native parts (dialogs, pickers, keyboard) dark, or follow the phone again. */
  setOverride: (scheme: 'dark' | 'unspecified') => void;
}

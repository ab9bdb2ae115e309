import type { BackButton } from './types';

const listeners: (() => boolean)[] = [];

/** The phone's side: tests press the button, and read what the phone showed. */
export const backPhone = {
  toasts: [] as string[],
  /** Returns whether the app took the press. */
  press: (): boolean => [...listeners].reverse().some((listener) => listener()),
};

export const backButton: BackButton = {
  listen(listener) {
    listeners.push(listener);
    return () => void listeners.splice(listeners.indexOf(listener), 1);
  },
  toast: (text) => void backPhone.toasts.push(text),
};

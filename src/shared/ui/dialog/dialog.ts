import { create } from 'zustand';

export interface DialogButton {
  label: string;
  /** A cancel button only closes; a destructive one is drawn as dangerous. */
  kind?: 'cancel' | 'destructive';
  /** Stands out instead of the plain button. Whoever reads no sentences taps what stands out. */
  utama?: boolean;
  onPress?: () => void;
}

export interface Dialog {
  title: string;
  message?: string;
  buttons: readonly DialogButton[];
  /** What the phone's way back does, where it isn't the same as the cancel button. */
  onBack?: () => void;
}

const CLOSE: DialogButton = { label: 'OK', kind: 'cancel' };

/** Dialogs wait for each other: a second one shows when the first is closed. */
export const useDialogs = create<{ waiting: readonly Dialog[] }>(() => ({ waiting: [] }));

const textsOf = ({ title, message, buttons }: Dialog) =>
  JSON.stringify([title, message, ...buttons.map(({ label }) => label)]);

/** A question that can be left unanswered: leaving it out is the same as cancelling it. */
const isQuestion = ({ buttons }: Dialog) =>
  buttons.length > 1 && buttons.some(({ kind, onPress }) => kind === 'cancel' && !onPress);

/**
 * Asks or tells something that must not be missed. Without buttons it gets one that closes it. A question that waits already
 * isn't asked again: after a double tap, a second answer would do the same thing once more.
 */
export function showDialog(title: string, message?: string, buttons: readonly DialogButton[] = [CLOSE]): void {
  const dialog = { title, message, buttons };
  const { waiting } = useDialogs.getState();
  if (isQuestion(dialog) && waiting.some((other) => textsOf(other) === textsOf(dialog))) return;
  queueDialog(dialog);
}

/** Like `showDialog`, for a caller that may have to take its dialog away again. */
export function queueDialog(dialog: Dialog): void {
  useDialogs.setState(({ waiting }) => ({ waiting: [...waiting, dialog] }));
}

/** Takes a dialog away unanswered, when what it is about is gone. */
export function withdrawDialog(dialog: Dialog): void {
  useDialogs.setState(({ waiting }) => ({ waiting: waiting.filter((other) => other !== dialog) }));
}

/** Closes the dialog on the screen, then does what its button promised. */
export function answerDialog(dialog: Dialog, button?: Pick<DialogButton, 'onPress'>): void {
  const { waiting } = useDialogs.getState();
  if (waiting[0] !== dialog) return;
  useDialogs.setState({ waiting: waiting.slice(1) });
  button?.onPress?.();
}

import { log } from '@/shared/monitoring/log';
import { SudahTerkirimError } from '@/shared/sync/tanda-terima';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { hapticError, hapticSuccess } from '@/shared/ui/haptics';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import type { Asal } from './asal';
import { removeSentDraft } from './draft';
import { describeSaveFailure } from './failure';
import { beginSave, type Form } from './form';
import { untilStamped, waitsForStamp } from './photos';
import type { Draft } from './use-draft';

export interface SubmitSteps<Values, Result> {
  /** The message of the first rule that fails, or null. It may be asked at every keystroke. */
  check(this: void, values: Values): string | null;
  /** With this title, a press shows the check's message in a dialog, and not as the form's error. */
  checkTitle?: string;
  /** Called once for each press that counts, before the check. */
  onPress?(this: void, values: Values): void;
  /** The draft of a form for new records. */
  draft?: Draft;
  /** Stores everything, or rejects and stores nothing. */
  save(this: void, values: Values, asal: Asal): Promise<Result>;
  /** Tells the user and leaves. */
  done(this: void, result: Result, values: Values): void;
  /** Puts a failure of `save` into words, instead of its own message. */
  describe?(this: void, failure: unknown): string;
}

export interface Submit<Values> {
  check(this: void, values: Values): string | null;
  /** Never rejects: a failure becomes the form's error. */
  submit(this: void): Promise<void>;
}

/** Sends a form once: a second press does nothing, and after a failure the form and its draft are as before. */
export function useSubmit<Values, Result>(form: Form<Values>, steps: SubmitSteps<Values, Result>): Submit<Values> {
  return { check: steps.check, submit: useFungsiStabil(() => submit(form, steps)) };
}

async function submit<Values, Result>(form: Form<Values>, steps: SubmitSteps<Values, Result>): Promise<void> {
  if (form.getState().status !== 'filling') return;
  let values: Values;
  let result: Result;
  try {
    // The check comes before the form turns to 'saving', which would end the reading of a photo's stamp.
    steps.onPress?.(form.read());
    const message = steps.check(form.read());
    if (message !== null) {
      form.setState({ refusal: { message } });
      return steps.checkTitle ? showDialog(steps.checkTitle, message) : refuse(form, message);
    }
    beginSave(form);

    if (waitsForStamp(form.read())) form.setState({ progress: 'Menstempel foto…' });
    await untilStamped(form);
    form.setState({ progress: null });
    values = form.read();
    const { recordId, draft } = form.getState();
    const content = steps.draft?.content();
    result = await steps.save(values, {
      id: recordId,
      userId: form.userId,
      draftId: draft?.id ?? null,
      draft: content,
      progress: (progress) => form.setState({ progress }),
    });
  } catch (failure) {
    log.warn('[form] gagal disimpan', { error: failure });
    if (failure instanceof SudahTerkirimError) return finish(form, failure.message);
    return refuse(form, describeSaveFailure(failure, steps.describe));
  }
  await finish(form, null);
  hapticSuccess();
  steps.done(result, values);
}

function refuse<Values>(form: Form<Values>, error: string): void {
  hapticError();
  form.setState({ status: 'filling', progress: null, error });
}

async function finish<Values>(form: Form<Values>, notice: string | null): Promise<void> {
  const { draft } = form.getState();
  if (draft) await removeSentDraft(draft.module, form.userId, draft.id);
  form.setState({ status: 'done', draft: null, progress: null, error: null, notice });
}

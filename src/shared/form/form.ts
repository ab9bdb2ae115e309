import { v7 as uuidv7 } from 'uuid';
import { createStore } from 'zustand/vanilla';

import { useAuth } from '@/shared/auth/store';

import type { FormDraft } from './draft';
import { newDraftId, type DraftKey } from './draft-id';
import type { Opening } from './opening';

/** Input counts only in 'filling'. 'blocked' is an edit whose record can't be loaded. 'done' is never left. */
export type FormStatus = 'loading' | 'blocked' | 'filling' | 'saving' | 'done';

/** Where the phone keeps a form. */
interface StoredForm {
  module: DraftKey;
  id: string;
  /** The draft as its user has last saved it. */
  saved?: FormDraft;
}

export interface FormState<Values> {
  status: FormStatus;
  values: Values;
  /** Counts the user's changes since the form was opened or saved as a draft. */
  changes: number;
  /** The id of the edited record, or the id that the new record will get. */
  recordId: string;
  /**
   * The stored draft that this form came from or was saved to. Of an edit, its copy: a save lets go of that by its id, and a new one
   * follows when the save has failed.
   */
  draft: StoredForm | null;
  /** The step of a save that is running. */
  progress: string | null;
  /** Why the last save failed. */
  error: string | null;
  /** What the last press of the sending button has found wrong. Each such press makes a new one, and the next change ends it. */
  refusal: { message: string } | null;
  /** What the user has to know although no save has failed, such as that the draft is gone. */
  notice: string | null;
}

export type Patch<Values> = Partial<Values> | ((values: Values) => Partial<Values>);

/**
 * The values of one open form. The screen reads none of them: each field subscribes to its own, so a keystroke redraws
 * only that field. A section asks only for the values it needs, such as `Form<Wilayah>`, and fits every form that has them.
 */
export interface Form<Values> {
  readonly opening: Opening;
  /** Who opened the form. Its draft is theirs, whoever is signed in later. */
  readonly userId: string | undefined;
  /** The id that the draft of a new form gets. */
  readonly draftId: string;
  read(this: void): Values;
  /** The user's input. It makes the form ask before it is left. */
  change(this: void, patch: Patch<Values>): void;
  /** What the app writes by itself: a prefill, a position, a stamped photo. It is taken during a save too. */
  fill(this: void, patch: Patch<Values>): void;
  getState(this: void): FormState<Values>;
  subscribe(this: void, listener: (state: FormState<Values>, before: FormState<Values>) => void): () => void;
  /** Only the hooks that load and save the form call this. */
  setState(this: void, state: Partial<Omit<FormState<unknown>, 'values'>>): void;
}

const copyOfEdit = (): StoredForm => ({ module: 'edit', id: newDraftId() });

export function createForm<Values extends object>(opening: Opening, values: Values, status: FormStatus): Form<Values> {
  const isEdit = opening.kind === 'edit';
  const { getState, setState, subscribe } = createStore<FormState<Values>>(() => ({
    status,
    values,
    changes: 0,
    recordId: isEdit ? opening.id : uuidv7(),
    draft: isEdit ? copyOfEdit() : null,
    progress: null,
    error: null,
    refusal: null,
    notice: (opening.kind !== 'edit' && opening.notice) || null,
  }));
  const read = () => getState().values;
  const patched = (patch: Patch<Values>) => ({ ...read(), ...(typeof patch === 'function' ? patch(read()) : patch) });

  return {
    opening,
    userId: useAuth.getState().user?.id,
    draftId: newDraftId(),
    read,
    change(patch) {
      const { status, changes } = getState();
      // The messages were about the values before this change.
      if (status !== 'filling') return;
      setState({ values: patched(patch), changes: changes + 1, error: null, refusal: null, notice: null });
    },
    fill: (patch) => setState({ values: patched(patch) }),
    getState,
    subscribe,
    setState(state) {
      const hasFailed = state.status === 'filling' && getState().status === 'saving';
      setState(isEdit && hasFailed ? { ...state, draft: copyOfEdit() } : state);
    },
  };
}

/** Turns the form to 'saving' at once, so that a second tap finds it busy. Returns false when it can't be saved now. */
export function beginSave<Values>(form: Form<Values>): boolean {
  if (form.getState().status !== 'filling') return false;
  form.setState({ status: 'saving', progress: null, error: null, refusal: null });
  return true;
}

/** Whether something would be lost if the app ended now. A save that is running may fail, or end with the app. */
export function isUnsaved<Values>({ getState }: Form<Values>): boolean {
  const { status, changes } = getState();
  return (status === 'filling' || status === 'saving') && changes > 0;
}

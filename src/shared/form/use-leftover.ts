import { useEffect, useState } from 'react';

import { useAppWindow } from '@/platform/app-window';
import { useAuth } from '@/shared/auth/store';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { formDraft, removeSentDraft } from './draft';
import type { DraftShape } from './draft-data';
import type { UnlistedForm } from './draft-id';
import type { Form } from './form';
import type { Opening } from './opening';
import { useDraft } from './use-draft';

/**
 * What to open a new form with that uses `useLeftover`: the last one that was ended unsaved, if there is any. `fits` is asked
 * with the title of its draft. Null while it is looked for. Any other opening stays as it is.
 */
export function useLeftoverOpening(
  opening: Opening,
  module: UnlistedForm,
  fits: (title: string) => boolean = () => true,
): Opening | null {
  const [found, setFound] = useState<Opening | null>(opening.kind === 'new' ? null : opening);
  const find = useFungsiStabil(async () => {
    const drafts = await formDraft.list(module, useAuth.getState().user?.id);
    const left = drafts.find(({ title }) => fits(title));
    setFound(left ? { kind: 'draft', draftId: left.id } : opening);
  });
  useEffect(() => {
    if (opening.kind === 'new') void find();
  }, [opening.kind, find]);
  return found;
}

/**
 * Keeps a new form whose drafts stand in no list when Android ends the app, or when its user is signed out. It is there again
 * when the form is next opened, until it is saved or left.
 */
export function useLeftover<Values>(form: Form<Values>, module: UnlistedForm, shape: DraftShape<Values>): void {
  useDraft(form, module, shape);
  const appWindow = useAppWindow();
  useEffect(() => {
    const discard = () => {
      const { draft } = form.getState();
      if (draft) void removeSentDraft(draft.module, form.userId, draft.id);
    };
    const stop = form.subscribe(({ status }) => {
      if (status === 'done') discard();
    });
    return () => {
      stop();
      const isLeft = appWindow.isOpen && useAuth.getState().user?.id === form.userId;
      if (isLeft && form.getState().status === 'filling') discard();
    };
  }, [form, appWindow]);
}

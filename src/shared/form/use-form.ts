import { useCallback, useEffect, useRef, useState, useSyncExternalStore } from 'react';
import { useShallow } from 'zustand/react/shallow';

import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { createForm, type Form, type FormState } from './form';
import type { EditMode, Opening } from './opening';

/** The form of a screen. Unless it is new, it waits in 'loading' for its draft or its record. */
export function useForm<Values extends object>(opening: Opening, initial: () => Values): Form<Values> {
  return useState(() => createForm(opening, initial(), opening.kind === 'new' ? 'filling' : 'loading'))[0];
}

/**
 * A form whose values are at hand, also those of a record: it only waits for a draft. It is filled once, because a reload must
 * not undo what was typed.
 */
export function useFilledForm<Values extends object>(opening: Opening, initial: () => Values): Form<Values> {
  return useState(() => createForm(opening, initial(), opening.kind === 'draft' ? 'loading' : 'filling'))[0];
}

/** The form of an edit dialog. */
export const useEditForm = <Values extends object>(id: string, mode: EditMode, initial: Values): Form<Values> =>
  useFilledForm({ kind: 'edit', id, mode }, () => initial);

/** Redraws only when what `select` returns has changed. An object or a list is compared member by member. */
export function useFormState<Values, Part>(form: Form<Values>, select: (state: FormState<Values>) => Part): Part {
  const selectStable = useShallow(select);
  return useSyncExternalStore(form.subscribe, () => selectStable(form.getState()));
}

/** Like `useFormState`, for something that is computed from the form's values. */
export function useValue<Values, Part>(form: Form<Values>, select: (values: Values) => Part): Part {
  return useFormState(form, ({ values }) => select(values));
}

/** One value and the function that changes it. */
export function useField<Values, Name extends keyof Values>(
  form: Form<Values>,
  name: Name,
): [value: Values[Name], change: (value: Values[Name]) => void] {
  const value = useValue(form, (values) => values[name]);
  const change = useCallback(
    (next: Values[Name]) => form.change({ [name]: next } as unknown as Partial<Values>),
    [form, name],
  );
  return [value, change];
}

/** A form whose draft couldn't be opened starts empty, like a new one. */
const startsEmpty = ({ kind }: Opening, { draft }: FormState<unknown>) =>
  kind === 'new' || (kind === 'draft' && !draft);

/** Fills a new form from something that arrives later, such as a finding, once. A draft or an edit has its own values. */
export function usePrefill<Values, Source>(
  form: Form<Values>,
  source: Source | null | undefined,
  fill: (source: Source, values: Values) => Partial<Values>,
): void {
  const filled = useRef(false);
  const latestFill = useFungsiStabil(fill);
  // A prefill waits while the form is saved, because it would change values that have passed the check.
  const open = useFormState(form, (state) => state.status === 'filling' && startsEmpty(form.opening, state));
  useEffect(() => {
    if (!open || filled.current || source === null || source === undefined) return;
    filled.current = true;
    form.fill((values) => latestFill(source, values));
  }, [form, open, source, latestFill]);
}

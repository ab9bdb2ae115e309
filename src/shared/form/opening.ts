import { isDraftId } from './draft-id';

/** Save only; save and submit a DRAFT; save and submit the revision of a rejected report. */
const EDIT_MODES = ['edit', 'edit-kirim', 'edit-submit'] as const;
export type EditMode = (typeof EDIT_MODES)[number];

/**
 * What a form was opened for. `notice` is what the form tells its user at once, such as that his last record is stored. `declined` is
 * the draft that he didn't want to go on with.
 */
export type Opening =
  | { kind: 'new'; notice?: string; declined?: string }
  | { kind: 'draft'; draftId: string; notice?: string }
  | { kind: 'edit'; id: string; mode: EditMode };

export type RouteParams = Readonly<Partial<Record<string, string | string[]>>>;

/** One parameter of a route, trimmed; empty when it is missing. Of one that was given twice, the first counts. */
export function paramText(value: RouteParams[string]): string {
  return (Array.isArray(value) ? value[0] : value)?.trim() ?? '';
}

/** Reads `id` with `mode`, or `draftId`. A link may hold anything: what isn't valid opens a new form. */
export function readOpening(params: RouteParams): Opening {
  const id = paramText(params.id);
  const mode = EDIT_MODES.find((known) => known === paramText(params.mode));
  if (id && mode) return { kind: 'edit', id, mode };
  const draftId = paramText(params.draftId);
  return isDraftId(draftId) ? { kind: 'draft', draftId } : { kind: 'new' };
}

/** The status from which an edit submits its report after the save. Undefined for a save alone. */
export function submittedFrom(opening: Opening): 'DRAFT' | 'REJECT' | undefined {
  if (opening.kind !== 'edit' || opening.mode === 'edit') return undefined;
  return opening.mode === 'edit-kirim' ? 'DRAFT' : 'REJECT';
}

import { useEffect, useLayoutEffect, useRef, useState } from 'react';

import { useBackgroundCopy } from '@/platform/background-copy';
import { useAuth } from '@/shared/auth/store';
import { patientPurgeTime } from '@/shared/db/purge-time';
import { queueDialog, withdrawDialog, type Dialog } from '@/shared/ui/dialog/dialog';
import { goBack } from '@/shared/ui/header/go-back';
import { tahanKetukanPembuka } from '@/shared/ui/SisaKetukan';
import { dalamBatas } from '@/shared/util/batas-waktu';
import { DAY_MS, MINUTE_MS, SECOND_MS } from '@/shared/util/durasi';
import type { PlainObject } from '@/shared/util/json';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';
import { formatDateTime } from '@/shared/util/wita';

import { beginCopy, withoutWaiting, workOf } from './copy';
import { formDraft, type FormDraft } from './draft';
import type { DraftShape } from './draft-data';
import type { UnlistedForm } from './draft-id';
import {
  continued,
  hasArrived,
  lasting,
  newSentences,
  startOf,
  type EditShape,
  type EditStart,
  type InterruptedEdit,
} from './edit-start';
import type { Form } from './form';
import type { Opening } from './opening';
import { LEFTOVER, tellLostPhotos, useDraft, withoutLostPhotos } from './use-draft';

/** Without it, an empty form would look as if the last one had got lost, and the same would be typed again. */
const ARRIVED = 'Isian terakhir Anda di layar ini sudah tersimpan.';

/** So long an officer waits at most for the server's word on what he has sent last. */
const PATIENCE_MS = 5 * SECOND_MS;

/** A cheap phone ends the app whenever the camera opens. Whoever is back so soon can't stand before other work yet. */
const JUST_NOW_MS = 3 * MINUTE_MS;

interface Leftover {
  /** Is asked with the title of a draft. By default any will do. */
  fits?: (title: string) => boolean;
  /** That of the draft's shape. A form whose record has arrived opens empty, and says so. */
  hasArrived?: DraftShape<unknown>['hasArrived'];
  /** Names what a draft is about, such as "Inspeksi gardu LWK0001", for the question whether to go on with it. */
  subjectOf?: (data: PlainObject) => string | null;
  /** Whether the user can mean nothing else than this draft. The form then goes on with it unasked. By default he is asked. */
  isMeant?: (draft: FormDraft) => boolean;
  /** Where the way back leads from the question. By default to the screen before; a sheet closes itself. */
  onBack?: () => void;
  /**
   * For records that are entered one after another. Whoever has begun anew, and saved that, isn't asked about the same draft at the
   * next one, until he leaves a form unsaved or the app has ended.
   */
  inSeries?: boolean;
}

/** The declined drafts whose users have just saved a new record instead. */
const passedOver = new Set<string>();

/** Asks whether a form goes on with what is left, or begins anew. What is left stays either way, also for who goes back. */
const whichWork = (left: string, goOn: () => void, beginAnew: () => void): Dialog => ({
  title: 'Lanjutkan isian terakhir?',
  message: `${left} belum selesai. Kalau Anda mulai baru, isian itu tetap ada dan ditawarkan lagi nanti.`,
  buttons: [
    { label: 'Mulai baru', kind: 'cancel', onPress: beginAnew },
    { label: 'Lanjutkan', onPress: goOn },
  ],
});

/**
 * What to open a new form with that uses `useLeftover`: the last one that was ended unsaved, if there is any. Null while it is
 * looked for, and while its user is asked. Any other opening stays as it is.
 */
export function useLeftoverOpening(
  opening: Opening,
  module: UnlistedForm,
  {
    fits = () => true,
    hasArrived,
    subjectOf = () => null,
    isMeant = () => false,
    onBack = goBack,
    inSeries = false,
  }: Leftover = {},
): Opening | null {
  const [found, setFound] = useState<Opening | null>(opening.kind === 'new' ? null : opening);
  const [question, setQuestion] = useState<Dialog | null>(null);
  const find = useFungsiStabil(async () => {
    const userId = useAuth.getState().user?.id;
    const drafts = await formDraft.list(module, userId);
    const left = drafts.find(({ title }) => fits(title));
    if (!left) return setFound(opening);
    // Without an answer it is offered, and its next save looks for the record once more.
    const answer = hasArrived && dalamBatas(hasArrived(left.data, left.laporanId), PATIENCE_MS);
    const arrived = await answer?.catch(() => false);
    if (!arrived) {
      const goOn = () => setFound({ kind: 'draft', draftId: left.id });
      const isJustNow = Math.abs(Date.now() - left.savedAt) < JUST_NOW_MS;
      if (isJustNow || isMeant(left)) return goOn();
      const what = `${subjectOf(left.data) ?? 'Isian'} dari ${formatDateTime(left.savedAt)}`;
      // Whoever has come back for it finds the form empty. When he leaves it without a new record, he is asked again.
      if (passedOver.delete(left.id)) {
        const notice = `${what} masih ada. Untuk melanjutkannya, tutup form ini lalu buka lagi.`;
        return setFound({ kind: 'new', declined: left.id, notice });
      }
      const beginAnew = () => setFound(inSeries ? { kind: 'new', declined: left.id } : opening);
      return setQuestion({ ...whichWork(what, goOn, beginAnew), onBack });
    }
    await formDraft.remove(module, userId, left.id).catch(() => {});
    setFound({ kind: 'new', notice: arrived === true ? ARRIVED : arrived });
  });
  useEffect(() => {
    if (opening.kind === 'new') void find();
  }, [opening.kind, find]);
  useEffect(() => {
    if (!question) return;
    queueDialog(question);
    return () => withdrawDialog(question);
  }, [question]);
  return found;
}

/**
 * Keeps a new form whose drafts stand in no list. When it was ended unsaved, it is there again when it is next opened, until it is
 * saved or left. Returns what stores it at once. A form that doesn't go through the outbox awaits that before it sends, with the
 * sending noted among its values: otherwise the same could be offered and sent again.
 */
export function useLeftover<Values>(
  form: Form<Values>,
  module: UnlistedForm,
  shape: DraftShape<Values>,
): () => Promise<void> {
  useEffect(() => {
    const { opening } = form;
    if (opening.kind !== 'new' || !opening.declined) return;
    const { declined } = opening;
    return form.subscribe(({ status }) => {
      if (status === 'done') passedOver.add(declined);
    });
  }, [form]);
  return useDraft(form, module, shape).keep;
}

/** An edit that can't go on, because its record has changed since. */
export interface OutdatedEdit {
  /** What its author had written. */
  sentences: readonly string[];
  dismiss(this: void): void;
}

/**
 * Keeps an edit that was ended unsaved. It is there again when the same edit is next opened, unless its record has changed since and
 * `shape` doesn't say that they are joined: an old edit must never undo what a colleague has done. What it returns then tells its
 * author.
 */
export function useLeftoverEdit<Values>(form: Form<Values>, shape?: EditShape<Values>): OutdatedEdit | null {
  const { opening, userId } = form;
  const recordId = opening.kind === 'edit' ? opening.id : null;
  const start = useRef<EditStart>(null);
  const [outdated, setOutdated] = useState<readonly string[] | null>(null);

  // Before the sections complete the values by themselves, each time with what the phone knows by then.
  useLayoutEffect(() => {
    if (recordId === null) return;
    const begin = () => {
      if (start.current !== null || form.getState().status !== 'filling') return;
      start.current = startOf(form.read(), shape);
      restoreEdit(form, recordId, start.current, shape)
        .then(setOutdated)
        .catch(() => {});
    };
    begin();
    return form.subscribe(begin);
  }, [form, recordId, shape]);

  const [work] = useState(() => workOf(form));
  useBackgroundCopy(work, () => {
    if (recordId === null || !userId) return null;
    return beginCopy({
      module: 'edit',
      userId,
      // The transaction of a save names this id, and from then on nobody is offered the copy.
      id: () => form.getState().draft!.id,
      content() {
        const { text, keys } = start.current!;
        const values = lasting(withoutWaiting(form.read()), shape);
        return { title: recordId, data: { start: text, keys, values } };
      },
    });
  });
  return outdated && { sentences: outdated, dismiss: () => setOutdated(null) };
}

const KEPT_MS = 30 * DAY_MS;

/** Takes away what nobody has come back for, or whose record has changed for good. */
async function removeOldEdits(userId: string | undefined, edits: readonly FormDraft[]): Promise<void> {
  if (edits.length === 0) return;
  const time = await patientPurgeTime(userId);
  const old = edits.filter(({ savedAt }) => savedAt < time - KEPT_MS);
  await Promise.all(old.map(({ id }) => formDraft.remove('edit', userId, id)));
}

/**
 * Puts the interrupted edit back. When its record has changed since, it only returns what its author wrote, once. The edit stays:
 * without a signal some records open with less than before, and it fits again once they are whole.
 */
async function restoreEdit<Values>(
  form: Form<Values>,
  recordId: string,
  start: EditStart,
  shape?: EditShape<Values>,
): Promise<string[] | null> {
  const edits = await formDraft.list('edit', form.userId);
  await removeOldEdits(form.userId, edits).catch(() => {});
  // An earlier version of the app has kept it under the record's id.
  const [left, ...older] = edits.filter(({ id, title }) => title === recordId || id === recordId);
  if (!left) return null;
  const remove = ({ id }: FormDraft) => formDraft.remove('edit', form.userId, id);
  await Promise.all(older.map(remove)).catch(() => {});
  const edit = left.data as unknown as InterruptedEdit<Values>;
  const isOutdated = edit.start !== start.text;
  if (isOutdated && hasArrived(edit, form.read(), shape)) {
    await remove(left);
    return null;
  }
  if (isOutdated && !shape?.isJoined) {
    if (left.data.told) return null;
    // On a full phone, its author is told again at the next opening.
    await formDraft.save('edit', form.userId, { ...left, data: { ...left.data, told: true } }).catch(() => {});
    // A form that notes its sends has what they wrote twice.
    return [...new Set(newSentences(edit.values, edit.start))];
  }
  const interrupted = continued(edit, start, form.read());
  const values = await withoutLostPhotos(interrupted);
  const { status, changes } = form.getState();
  if (status !== 'filling' || changes > 0) return null;
  form.fill(values);
  // One more tap on what has opened the edit would send it half done: it counts as changed, so the button no longer asks.
  tahanKetukanPembuka();
  // It goes on as the copy of this form, and ends with it.
  form.setState({ ...LEFTOVER, draft: { module: 'edit', id: left.id } });
  tellLostPhotos(form, interrupted, values);
  return null;
}

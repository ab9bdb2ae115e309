import { useEffect, useMemo } from 'react';

import { useBackgroundCopy } from '@/platform/background-copy';
import { useAuth } from '@/shared/auth/store';
import { buangSementara } from '@/shared/media/berkas-sementara';
import { milikForm } from '@/shared/media/folder-foto';
import { log } from '@/shared/monitoring/log';
import { untilState } from '@/shared/util/until-state';

import { formDraft } from './draft';
import type { DraftContent, DraftShape } from './draft-data';
import { isUnlisted, leavesReceipt, newDraftId, type DraftKey } from './draft-id';
import { draftPhotos } from './draft-photos';
import { beginSave, isUnsaved, untilSaved, type Form, type FormState } from './form';
import { allPhotos, hasPhotos, isNewPhoto, mapPhotos, untilStamped, waitsForStamp } from './photos';

export interface Draft {
  /** Stores the draft with all its photos. When that fails it rejects, and the earlier draft stays as it was. */
  save(this: void): Promise<void>;
  /** The form as it is now. Its photos are still where the form has them. */
  content(this: void): DraftContent;
}

interface Keeping<Values> {
  form: Form<Values>;
  module: DraftKey;
  shape: DraftShape<Values>;
}

/** Restores the draft that the form was opened with, and saves the form as one. `shape` must keep its identity. */
export function useDraft<Values>(form: Form<Values>, module: DraftKey, shape: DraftShape<Values>): Draft {
  useEffect(() => {
    const { opening } = form;
    if (opening.kind !== 'draft') return;
    restore({ form, module, shape }, opening.draftId).catch((failure: unknown) => {
      log.error('[draft] draft gagal dibuka', failure, { module });
      form.setState({ status: 'filling', notice: 'Draft tidak bisa dibuka. Form dimulai kosong.' });
    });
  }, [form, module, shape]);
  // A closed account, for one, takes the form away without a question. It may be open again tomorrow.
  useEffect(
    () =>
      useAuth.subscribe(({ user }) => {
        const { status, changes } = form.getState();
        if (user?.id === form.userId || form.opening.kind === 'edit' || status !== 'filling' || changes === 0) return;
        save({ form, module, shape }).catch(() => {});
      }),
    [form, module, shape],
  );
  useBackgroundCopy(() => keepCopy({ form, module, shape }));
  return useMemo(
    () => ({
      save: () => save({ form, module, shape }),
      content: () => contentOf({ module, shape }, form.read()),
    }),
    [form, module, shape],
  );
}

async function restore<Values>({ form, module, shape }: Keeping<Values>, id: string): Promise<void> {
  const draft = await formDraft.get(module, form.userId, id);
  const restored = draft && (await withoutLostPhotos(shape.fromDraft(draft.data)));
  if (form.getState().status !== 'loading') return;
  if (!draft || !restored) {
    // The form keeps its new record id, because the id of a draft that was sent would be refused.
    const notice = 'Draft tidak ditemukan: sudah dikirim atau dihapus. Form dimulai kosong.';
    return form.setState({ status: 'filling', notice });
  }
  form.fill(restored);
  form.setState({ status: 'filling', draft: { module, id }, recordId: draft.laporanId ?? form.getState().recordId });
  // Left by a form that Android has ended. Its photos would go with this form, so the draft gets copies of its own.
  if (allPhotos(form.read()).some(({ uri }) => milikForm(uri))) {
    await save({ form, module, shape }).catch(() => form.setState({ changes: 1 }));
  }
  // Nobody has saved this one, and whoever leaves it loses it.
  if (isUnlisted(module)) form.setState(LEFTOVER);
}

/** Makes the guard ask, although the user has changed nothing since the form was opened. */
export const LEFTOVER = { changes: 1, notice: 'Isian terakhir di layar ini belum tersimpan.' };

const contentOf = <Values>(
  { module, shape }: Pick<Keeping<Values>, 'module' | 'shape'>,
  values: Values,
): DraftContent => ({
  module,
  title: shape.title(values),
  data: shape.toDraft(values),
});

export async function withoutLostPhotos<Values>(values: Values): Promise<Values> {
  if (!hasPhotos(values)) return values;
  const lost = new Set<string>();
  for (const { key, uri } of allPhotos(values).filter(isNewPhoto)) if (!(await draftPhotos.exists(uri))) lost.add(key);
  return { ...values, photos: mapPhotos(values.photos, (photo) => (lost.has(photo.key) ? null : photo)) };
}

/** The forms whose draft is being replaced. A copy that came after it would name the form's own photos, which go with the form. */
const replacing = new WeakSet<object>();

async function save<Values>({ form, module, shape }: Keeping<Values>): Promise<void> {
  const { userId } = form;
  if (!userId || !beginSave(form)) throw new Error('Draft tidak bisa disimpan sekarang.');
  form.setState({ progress: 'Menyimpan draft...' });
  const { draft, recordId } = form.getState();
  const id = draft?.id ?? newDraftId();
  if (draft) replacing.add(form);
  const copies = new Map<string, string>();
  try {
    await untilStamped(form);
    const values = form.read();
    for (const { uri } of allPhotos(values).filter(isNewPhoto)) {
      if (!copies.has(uri)) copies.set(uri, await draftPhotos.persist(module, userId, id, uri));
    }
    const { title, data } = contentOf({ module, shape }, withAddresses(values, copies));
    await formDraft.save(module, userId, { id, title, data, laporanId: recordId });
    await draftPhotos.deleteDraftPhotos(module, userId, id, [...copies.values()]);
    form.setState({ draft: { module, id }, changes: 0 });
  } catch (failure) {
    log.warn('[draft] draft gagal disimpan', { module, error: failure });
    await buangSementara(...[...copies].filter(([uri, copy]) => copy !== uri).map(([, copy]) => copy));
    throw failure;
  } finally {
    replacing.delete(form);
    form.setState({ status: 'filling', progress: null });
  }
}

/**
 * Stores what the form holds as a draft for as long as the app may be ended, and returns what makes the drafts as they were.
 * The photos stay where they are until somebody opens it. One without its stamp yet is left out, since a draft's photos never
 * get theirs. A save that is running may fail, and takes many seconds with many photos: people swipe the app away meanwhile.
 */
async function keepCopy<Values>({ form, module, shape }: Keeping<Values>) {
  const { userId, opening } = form;
  if (!(leavesReceipt(module) || shape.hasArrived) || replacing.has(form)) await untilSaved(form);
  const { draft, recordId } = form.getState();
  if (!userId || opening.kind === 'edit' || !isUnsaved(form)) return null;
  try {
    const before = draft && (await formDraft.get(module, userId, draft.id));
    const { id, isCopy } = before ?? { id: newDraftId(), isCopy: true };
    const stop = await storeWithStamps(form, (values) => {
      const { title, data } = contentOf({ module, shape }, values);
      return formDraft.save(module, userId, { id, title, data, laporanId: recordId, isCopy });
    });
    // Saved in the background, as a report or as a draft of its own, the form is never shown again.
    const isSaved = ({ status, changes }: FormState<Values>) => status === 'done' || (!before && changes === 0);
    void untilState(form, isSaved)
      .then(() => formDraft.remove(module, userId, id))
      .catch(() => {});
    return async () => {
      await untilSaved(form);
      stop();
      if (!before) return formDraft.remove(module, userId, id);
      // Unless the form has been saved meanwhile, as at a sign-out: the draft then has what it should.
      const { status, changes } = form.getState();
      if (status === 'filling' && changes > 0) await formDraft.save(module, userId, before);
    };
  } catch (failure) {
    log.warn('[draft] salinan form di latar belakang gagal', { module, error: failure });
    return null;
  }
}

/**
 * Stores what the form holds, and again whenever a photo gets its stamp or a save notes what it sends. A photo that was taken right
 * before a call has no stamp yet.
 * Returns what ends that.
 */
export async function storeWithStamps<Values>(
  form: Form<Values>,
  store: (values: Values) => Promise<unknown>,
): Promise<() => void> {
  await store(withoutWaiting(form.read()));
  return form.subscribe(({ status, values }, before) => {
    const isNews = status === 'saving' || waitsForStamp(before.values);
    if (values !== before.values && isNews) store(withoutWaiting(values)).catch(() => {});
  });
}

const withoutWaiting = <Values>(values: Values): Values =>
  hasPhotos(values)
    ? { ...values, photos: mapPhotos(values.photos, (photo) => (photo.stage === 'waiting' ? null : photo)) }
    : values;

function withAddresses<Values>(values: Values, copies: ReadonlyMap<string, string>): Values {
  if (!hasPhotos(values)) return values;
  return {
    ...values,
    photos: mapPhotos(values.photos, (photo) => ({ ...photo, uri: copies.get(photo.uri) ?? photo.uri })),
  };
}

import { useEffect, useMemo, useState } from 'react';

import { useBackgroundCopy } from '@/platform/background-copy';
import type { Copy } from '@/platform/background-copy/types';
import { buangSementara } from '@/shared/media/berkas-sementara';
import { milikForm } from '@/shared/media/folder-foto';
import { log } from '@/shared/monitoring/log';

import { beginCopy, withoutWaiting, workOf } from './copy';
import { formDraft } from './draft';
import type { DraftContent, DraftShape } from './draft-data';
import { isUnlisted, type DraftKey } from './draft-id';
import { draftPhotos } from './draft-photos';
import { beginSave, isUnsaved, type Form } from './form';
import { allPhotos, hasPhotos, isNewPhoto, mapPhotos, untilStamped } from './photos';
import { showForm } from './use-work';

export interface Draft {
  /** Stores the draft with all its photos. When that fails it rejects, and the earlier draft stays as it was. */
  save(this: void): Promise<void>;
  /** Stores at once what isn't saved yet, in case the app ends. Never rejects. */
  keep(this: void): Promise<void>;
  /** The form as it is now. Its photos are still where the form has them. */
  content(this: void): DraftContent;
}

interface Keeping<Values> {
  form: Form<Values>;
  module: DraftKey;
  shape: DraftShape<Values>;
}

/**
 * Restores the draft that the form was opened with, and saves the form as one. What isn't saved yet outlives a sudden end of the app
 * as a draft. `shape` must keep its identity.
 */
export function useDraft<Values>(form: Form<Values>, module: DraftKey, shape: DraftShape<Values>): Draft {
  useEffect(() => {
    const { opening } = form;
    if (opening.kind !== 'draft') return;
    restore({ form, module, shape }, opening.draftId).catch((failure: unknown) => {
      log.error('[draft] draft gagal dibuka', failure, { module });
      form.setState({ status: 'filling', notice: 'Draft tidak bisa dibuka. Form dimulai kosong.' });
    });
  }, [form, module, shape]);
  useEffect(() => showForm(form), [form]);
  const [work] = useState(() => workOf(form));
  useBackgroundCopy(work, () => copyOf({ form, module, shape }));
  return useMemo(
    () => ({
      save: () => save({ form, module, shape }),
      keep: () => keep({ form, module, shape }),
      content: () => contentOf({ module, shape }, form.read()),
    }),
    [form, module, shape],
  );
}

async function restore<Values>({ form, module, shape }: Keeping<Values>, id: string): Promise<void> {
  const draft = await formDraft.get(module, form.userId, id);
  const left = draft && shape.fromDraft(draft.data);
  const restored = left && (await withoutLostPhotos(left));
  if (form.getState().status !== 'loading') return;
  if (!draft || !restored) {
    // The form keeps its new record id, because the id of a draft that was sent would be refused.
    const notice = 'Draft tidak ditemukan: sudah dikirim atau dihapus. Form dimulai kosong.';
    return form.setState({ status: 'filling', notice });
  }
  form.fill(restored);
  const { recordId } = form.getState();
  form.setState({ status: 'filling', draft: { module, id, saved: draft }, recordId: draft.laporanId ?? recordId });
  // Left by a form that was ended unsaved. Its photos would go with this form, so the draft gets copies of its own.
  if (allPhotos(form.read()).some(({ uri }) => milikForm(uri))) {
    await save({ form, module, shape }).catch(() => form.setState({ changes: 1 }));
  }
  // Nobody has saved this one, and whoever leaves it loses it.
  if (isUnlisted(module)) form.setState(LEFTOVER);
  tellLostPhotos(form, left, restored);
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

/** Says on a restored form how many of the photos that it was left with are gone from the phone. */
export function tellLostPhotos<Values>(form: Form<Values>, left: unknown, restored: unknown): void {
  const lost = allPhotos(left).length - allPhotos(restored).length;
  if (lost === 0) return;
  const { notice } = form.getState();
  form.setState({ notice: `${notice ?? ''} ${lost} foto di isian ini sudah tidak ada di HP.`.trim() });
}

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
  const { draft, recordId: laporanId } = form.getState();
  // That of its copy, so that one write replaces it.
  const id = draft?.id ?? form.draftId;
  const copies = new Map<string, string>();
  try {
    await untilStamped(form);
    const values = form.read();
    for (const { uri } of allPhotos(values).filter(isNewPhoto)) {
      if (!copies.has(uri)) copies.set(uri, await draftPhotos.persist(module, userId, id, uri));
    }
    const { title, data } = contentOf({ module, shape }, withAddresses(values, copies));
    const saved = { id, title, data, laporanId, savedAt: Date.now() };
    replacing.add(form);
    await formDraft.save(module, userId, saved);
    await draftPhotos.deleteDraftPhotos(module, userId, id, [...copies.values()]);
    form.setState({ draft: { module, id, saved }, changes: 0 });
  } catch (failure) {
    log.warn('[draft] draft gagal disimpan', { module, error: failure });
    await buangSementara(...[...copies].filter(([uri, copy]) => copy !== uri).map(([, copy]) => copy));
    throw failure;
  } finally {
    replacing.delete(form);
    form.setState({ status: 'filling', progress: null });
  }
}

/** The copy of a new form. Its photos stay where the form has them, until somebody opens it. An edit has one of its own. */
function copyOf<Values>({ form, module, shape }: Keeping<Values>): Copy | null {
  const { userId, opening } = form;
  if (!userId || opening.kind === 'edit') return null;
  const saved = () => (isUnlisted(module) ? undefined : form.getState().draft?.saved);
  const copy = beginCopy({
    module,
    userId,
    id: () => form.getState().draft?.id ?? form.draftId,
    content() {
      const { title, data } = contentOf({ module, shape }, withoutWaiting(form.read()));
      return { title, data, laporanId: form.getState().recordId, isCopy: saved()?.isCopy ?? !saved() };
    },
    saved,
  });
  return { ...copy, write: async (isOpen) => (replacing.has(form) ? undefined : copy.write(isOpen)) };
}

async function keep<Values>(keeping: Keeping<Values>): Promise<void> {
  const copy = isUnsaved(keeping.form) ? copyOf(keeping) : null;
  // On a full phone an older copy must go: it doesn't know what is being sent.
  await copy?.write(true).catch(() => copy.end().catch(() => {}));
}

function withAddresses<Values>(values: Values, copies: ReadonlyMap<string, string>): Values {
  if (!hasPhotos(values)) return values;
  return {
    ...values,
    photos: mapPhotos(values.photos, (photo) => ({ ...photo, uri: copies.get(photo.uri) ?? photo.uri })),
  };
}

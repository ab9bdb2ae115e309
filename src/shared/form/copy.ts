import type { Copy, Work } from '@/platform/background-copy/types';
import { drafSudahDibuang } from '@/shared/sync/tanda-terima';

import { formDraft, openForms, type DraftInput, type FormDraft } from './draft';
import type { DraftKey } from './draft-id';
import { isUnsaved, type Form } from './form';
import { hasPhotos, mapPhotos } from './photos';

/** The input of a form, for `useBackgroundCopy`. */
export const workOf = <Values>(form: Form<Values>): Work => ({
  subscribe: (listener) =>
    form.subscribe((now, before) => {
      const isUrgent =
        now.status !== before.status ||
        now.changes > 0 !== before.changes > 0 ||
        photosOf(now.values) !== photosOf(before.values);
      if (isUrgent || now.values !== before.values) listener(isUrgent);
    }),
  isUnsaved: (isLeft) => isUnsaved(form) && !(isLeft && form.getState().status === 'filling'),
});

const photosOf = (values: unknown) => (hasPhotos(values) ? values.photos : null);

/** A photo that still waits for its stamp stays without, since the form may be opened again at another place. */
export const withoutWaiting = <Values>(values: Values): Values =>
  hasPhotos(values)
    ? {
        ...values,
        photos: mapPhotos(values.photos, (photo) =>
          photo.stage === 'waiting' ? { ...photo, stage: 'unstamped' } : photo,
        ),
      }
    : values;

interface Source {
  module: DraftKey;
  userId: string;
  /** Under which id the copy stands. When that changes, the copy moves. */
  id: () => string;
  content: () => Omit<DraftInput, 'id'>;
  /** The draft that the work came from or was saved to. Whoever leaves the work finds it again. */
  saved?: () => FormDraft | undefined;
}

/** Keeps a copy of open work among the drafts. */
export function beginCopy({ module, userId, id, content, saved = () => undefined }: Source): Copy {
  let stored = id();
  openForms.set(stored, saved);

  async function remove(): Promise<void> {
    await formDraft.remove(module, userId, stored);
    await drafSudahDibuang(stored);
  }
  return {
    async write(isOpen) {
      const next = id();
      if (isOpen) openForms.set(next, saved);
      else openForms.delete(next);
      await formDraft.save(module, userId, { id: next, ...content() });
      if (next === stored) return;
      await remove();
      openForms.delete(stored);
      stored = next;
    },
    async end() {
      const draft = saved();
      await (draft ? formDraft.save(module, userId, draft) : remove());
      openForms.delete(stored);
    },
  };
}

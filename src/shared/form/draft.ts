import * as v from 'valibot';

import { keyValueStore } from '@/platform/key-value';
import { createQueue, type Queue } from '@/platform/queue';
import { failureText, log } from '@/shared/monitoring/log';
import { objekBebas } from '@/shared/schemas/dasar';
import { drafSudahDibuang, drafTerkirim, laporanTerkirim } from '@/shared/sync/tanda-terima';
import { ingat } from '@/shared/util/ingat';
import { isPlainObject, parseJson } from '@/shared/util/json';

import { legacyDraftId, newDraftId, type DraftKey } from './draft-id';
import { draftPhotos } from './draft-photos';

const legacySchema = v.object({ savedAt: v.number(), data: objekBebas });
const bucketSchema = v.object({ drafts: v.array(v.unknown()) });
const draftSchema = v.object({
  id: v.string(),
  title: v.string(),
  /** Epoch milliseconds. */
  savedAt: v.number(),
  /** The form's own fields. */
  data: objekBebas,
  /** The id that the report gets, however often this draft is opened and sent. */
  laporanId: v.optional(v.string()),
  /** Nobody has saved this one: it was made of an open form, in case the app ends. */
  isCopy: v.optional(v.boolean()),
});

export type FormDraft = v.InferOutput<typeof draftSchema>;
export type DraftInput = Pick<FormDraft, 'title' | 'data' | 'laporanId' | 'isCopy'> &
  Partial<Pick<FormDraft, 'id' | 'savedAt'>>;
type UserId = string | null | undefined;

const keyOf = (module: DraftKey, userId: UserId) => `dorirur.draft.${module}.${userId || 'anon'}`;

/**
 * A write replaces all drafts under its key, so the writes to one key take turns. A list waits for them too: a form that is
 * opened right after another one was left must not find the other's draft.
 */
const turnsOf = ingat<string, Queue>(createQueue);

/**
 * What is stored under a key, in the order of the first save. Rejects when the storage fails. An entry that this version
 * can't read is among them, so that a write keeps it.
 */
async function read(key: string): Promise<unknown[]> {
  const stored = parseJson((await keyValueStore.get(key)) ?? '');
  if (v.is(bucketSchema, stored)) return stored.drafts;
  if (!v.is(legacySchema, stored)) return [];
  return [{ id: legacyDraftId(stored.savedAt), title: 'Draft lama', savedAt: stored.savedAt, data: stored.data }];
}

const write = (key: string, drafts: readonly unknown[]) => keyValueStore.set(key, JSON.stringify({ drafts }));

const hasId = (entry: unknown, id: string) => isPlainObject(entry) && entry.id === id;

/** A report's receipt names the draft that it was sent from, and no copy that was made of its form. */
async function idsOfSent(drafts: readonly FormDraft[]): Promise<Set<string>> {
  const copies = drafts.filter(({ isCopy }) => isCopy);
  const reports = await laporanTerkirim(copies.map(({ laporanId = '' }) => laporanId));
  const sentCopies = copies.filter(({ laporanId = '' }) => reports.has(laporanId));
  return new Set([...(await drafTerkirim(drafts.map(({ id }) => id))), ...sentCopies.map(({ id }) => id)]);
}

/**
 * The copies whose forms are open in this run of the app, by their ids. Nobody is offered them: lists have the draft instead that the
 * form came from, if there is any.
 */
export const openForms = new Map<string, () => FormDraft | undefined>();

/** Looked up as soon as the drafts are read, because a form that is left changes both. */
const withoutOpenForms = (drafts: readonly FormDraft[]): FormDraft[] =>
  drafts.flatMap((draft) => {
    const before = openForms.get(draft.id);
    return before ? (before() ?? []) : draft;
  });

/** A draft whose report was sent is left out and removed: the app ended before it could do so. */
async function unsentDrafts(module: DraftKey, userId: UserId): Promise<FormDraft[]> {
  const key = keyOf(module, userId);
  const drafts = await turnsOf(key)(async () =>
    withoutOpenForms((await read(key)).filter((entry) => v.is(draftSchema, entry))),
  );
  // Without the receipts a sent draft is listed, but its save is still refused.
  const sent = await idsOfSent(drafts).catch(() => new Set<string>());
  await Promise.all([...sent].map((id) => removeSentDraft(module, userId, id)));
  return drafts.filter(({ id }) => !sent.has(id));
}

/** Half-filled forms, per module and user. Lists never fail; `save` and `remove` reject when they couldn't write. */
export const formDraft = {
  /** Lists the drafts, the last saved first. */
  async list(module: DraftKey, userId: UserId): Promise<FormDraft[]> {
    const drafts = await unsentDrafts(module, userId).catch((failure: unknown) => {
      log.warn('[draft] daftar draf tidak terbaca', { module, err: failureText(failure) });
      return [];
    });
    return drafts.sort((a, b) => b.savedAt - a.savedAt);
  },

  /** Rejects when the storage can't be read: null would tell the user that the draft is gone. */
  async get(module: DraftKey, userId: UserId, id: string): Promise<FormDraft | null> {
    return (await unsentDrafts(module, userId)).find((draft) => draft.id === id) ?? null;
  },

  async count(module: DraftKey, userId: UserId): Promise<number> {
    return (await formDraft.list(module, userId)).length;
  },

  /** Replaces the draft with this id, or adds it. Returns its id. */
  save(module: DraftKey, userId: UserId, input: DraftInput): Promise<string> {
    const key = keyOf(module, userId);
    const { id = newDraftId(), savedAt = Date.now(), title, data, laporanId, isCopy } = input;
    return turnsOf(key)(async () => {
      const drafts = await read(key);
      const place = drafts.findIndex((entry) => hasId(entry, id));
      drafts[place < 0 ? drafts.length : place] = { id, title, savedAt, data, laporanId, isCopy };
      await write(key, drafts);
      return id;
    });
  },

  /** Removes the draft, and deletes its photos in the background. */
  remove(module: DraftKey, userId: UserId, id: string): Promise<void> {
    const key = keyOf(module, userId);
    return turnsOf(key)(async () => {
      const drafts = await read(key);
      const others = drafts.filter((entry) => !hasId(entry, id));
      if (others.length === drafts.length) return;
      await write(key, others);
      if (userId) void draftPhotos.deleteDraftPhotos(module, userId, id);
    });
  },
};

/**
 * Removes the draft of a report that is queued. Never fails: the report is safe, and its receipt hides the draft until
 * a later read has removed it.
 */
export async function removeSentDraft(module: DraftKey, userId: UserId, id: string): Promise<void> {
  try {
    await formDraft.remove(module, userId, id);
    await drafSudahDibuang(id);
  } catch (error) {
    log.warn('[draft] draft yang sudah terkirim gagal dihapus', { module, id, error });
  }
}

import { act, render, renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import type { GestureResponderEvent } from 'react-native';

import { AppWindowContext } from '@/platform/app-window';
import { files } from '@/platform/files';
import { editedFolder } from '@/platform/image-editor/folder';
import { keyValueFaults } from '@/platform/key-value/index.node';
import { UserWindow } from '@/shared/auth/user-window';
import { patientPurgeTime } from '@/shared/db/purge-time';
import { dalamSatuTransaksi } from '@/shared/sync/simpan-bersama';
import { sisipkanTandaTerima } from '@/shared/sync/tanda-terima';
import { useDialogs } from '@/shared/ui/dialog/dialog';
import { ingatKetukan, SisaKetukan } from '@/shared/ui/SisaKetukan';
import { DAY_MS, HOUR_MS, MINUTE_MS } from '@/shared/util/durasi';
import { advance, advanceUntil, stopClock } from '@/testing/clock';
import { emptyPhone } from '@/testing/phone';
import { endAtOnce, endInBackground } from '@/testing/put-away';
import { signIn } from '@/testing/sign-in';

import type { Asal } from './asal';
import { formDraft, openForms } from './draft';
import { wholeDraft } from './draft-data';
import type { DraftKey, UnlistedForm } from './draft-id';
import { beginSave } from './form';
import type { Opening } from './opening';
import { allPhotos, newPhoto, type Photos, type WithPhotos } from './photos';
import { useDraft } from './use-draft';
import { useEditForm, useFilledForm, useForm } from './use-form';
import { useLeftover, useLeftoverEdit, useLeftoverOpening } from './use-leftover';
import { useSubmit } from './use-submit';

interface Values extends WithPhotos {
  note: string;
  place: { name: string } | null;
}

const EMPTY: Values = { note: '', place: null, photos: {} };
const SHAPE = wholeDraft(EMPTY, { title: () => 'A', lasting: (values) => values });

const drafts = (module: UnlistedForm = 'gangguan') => formDraft.list(module, 'u1');

/** Opens the form as its screen does: first what is left is looked for. */
async function open(title = 'A', module: UnlistedForm = 'gangguan') {
  const opening = renderHook(() => useLeftoverOpening({ kind: 'new' }, module, { fits: (other) => other === title }));
  await advanceUntil(() => opening.result.current);
  const appWindow = { isOpen: true };
  const form = renderHook(
    () => {
      const form = useForm(opening.result.current!, () => EMPTY);
      const keep = useLeftover(form, module, SHAPE);
      return { form, keep };
    },
    {
      wrapper: ({ children }: { children: ReactNode }) => (
        <AppWindowContext value={appWindow}>
          <UserWindow>{children}</UserWindow>
        </AppWindowContext>
      ),
    },
  );
  await advanceUntil(() => form.result.current.form.getState().status === 'filling');
  return { ...form.result.current, unmount: form.unmount, appWindow };
}

/** The notes of all drafts that the next run of the app would find. */
async function storedNotes(module: DraftKey): Promise<unknown[]> {
  openForms.clear();
  return (await formDraft.list(module, 'u1')).map(({ data }) => ({ ...data, ...(data.values as object) }).note);
}

beforeEach(async () => {
  jest.useRealTimers();
  await emptyPhone();
  signIn();
  stopClock();
});

const MODULES = {
  'a new form': 'kms-row',
  'a draft': 'kms-row',
  'a form without drafts': 'gangguan',
  'an edit': 'edit',
  'a form without a receipt': 'work-order',
} as const;

type Kind = keyof typeof MODULES;
type Save = (asal: Asal, kind: Kind) => Promise<unknown>;

const accept: Save = ({ id, draftId }, kind) =>
  dalamSatuTransaksi({ fotos: [], userId: 'u1', draftId: kind === 'an edit' ? draftId : null }, async (tx) => {
    const hasReceipt = kind !== 'an edit' && kind !== 'a form without a receipt';
    if (hasReceipt) await sisipkanTandaTerima(tx, { laporanId: id, draftId });
  });
const refuse: Save = async (asal, kind) => {
  // The outbox holds an edit until the server has refused it.
  if (kind === 'an edit') await accept(asal, kind);
  throw new Error('Ditolak');
};
const never = new Promise<never>(() => {});

interface AnyForm {
  unmount: () => void;
  submit: (save: Save) => Promise<void>;
}

const ENDS = {
  'the phone goes off': endAtOnce,
  'the phone goes off during its save': async (form: AnyForm) => {
    void form.submit(() => never);
    await advance(10);
    await endAtOnce(form);
  },
  'the phone goes off as soon as the outbox has it': async (form: AnyForm) => {
    void form.submit((...asal) => accept(...asal).then(() => never));
    await advance(50);
    await endAtOnce(form);
  },
  'the phone goes off after its save has failed': async (form: AnyForm) => {
    await form.submit(refuse);
    await advance(50);
    await endAtOnce(form);
  },
  'its user leaves it': ({ unmount }: AnyForm) => unmount(),
  'it is saved': async (form: AnyForm) => {
    await form.submit(accept);
    form.unmount();
  },
  'its user is signed out': ({ unmount }: AnyForm) => {
    act(() => signIn('u2'));
    unmount();
    signIn();
  },
};

/** Fills in a form as its screen does: one that can edit uses both hooks. */
async function fillIn(kind: Kind): Promise<AnyForm> {
  const isEdit = kind === 'an edit';
  const opening: Opening = isEdit
    ? { kind: 'edit', id: 'r1', mode: 'edit' }
    : kind === 'a draft'
      ? { kind: 'draft', draftId: await formDraft.save('kms-row', 'u1', { title: '', data: { note: 'lama' } }) }
      : { kind: 'new' };
  let save: Save = accept;
  const { result, unmount } = renderHook(
    () => {
      const form = useFilledForm(opening, () => EMPTY);
      useDraft(form, MODULES[kind], SHAPE);
      useLeftoverEdit(form);
      const steps = { check: () => null, save: (_: Values, asal: Asal) => save(asal, kind), done: () => {} };
      return { form, ...useSubmit(form, steps) };
    },
    { wrapper: UserWindow },
  );
  const { form, submit } = result.current;
  await advanceUntil(() => form.getState().status === 'filling');
  form.change({ note: 'D' });
  await advance(50);
  form.change({ note: 'Dahan' });
  await advance(3000);
  return {
    unmount,
    submit(chosen) {
      save = chosen;
      return submit();
    },
  };
}

test.each(
  Object.entries({
    'a new form': [['Dahan'], ['Dahan'], [], ['Dahan'], [], [], ['Dahan']],
    'a draft': [['Dahan'], ['Dahan'], [], ['Dahan'], ['lama'], [], ['Dahan']],
    'a form without drafts': [['Dahan'], ['Dahan'], [], ['Dahan'], [], [], ['Dahan']],
    'an edit': [['Dahan'], ['Dahan'], [], ['Dahan'], [], [], ['Dahan']],
    // Whoever opens it next asks the server first.
    'a form without a receipt': [['Dahan'], ['Dahan'], ['Dahan'], ['Dahan'], [], [], ['Dahan']],
  }).flatMap(([kind, row]) => Object.keys(ENDS).map((end, at) => [kind, end, row[at]!] as const)),
)('%s, when %s, leaves %j', async (kind, end, left) => {
  const form = await fillIn(kind as Kind);
  await ENDS[end as keyof typeof ENDS](form);
  await advance(50);
  const module = MODULES[kind as Kind];
  expect((await formDraft.list(module, 'u1')).length).toBe(left.length);
  expect(await storedNotes(module)).toEqual(left);
});

test.each([
  ['two minutes ago goes on unasked', 2, false, null],
  ['ten minutes ago asks first, and says when that was', 10, false, 'Isian dari 31 Des 2026 · 14:05 belum selesai'],
  ['ten minutes ago goes on unasked where nothing else can be meant', 10, true, null],
])('a form that was left %s', async (_, minutes, isMeant, question) => {
  const savedAt = Date.parse('2026-12-31T14:05:00+08:00');
  jest.setSystemTime(savedAt + minutes * MINUTE_MS);
  const draftId = await formDraft.save('gangguan', 'u1', { title: '', data: {}, savedAt });
  const { result } = renderHook(() => useLeftoverOpening({ kind: 'new' }, 'gangguan', { isMeant: () => isMeant }));
  const asked = () => useDialogs.getState().waiting[0]?.message?.split('. ')[0] ?? null;
  await advanceUntil(() => result.current ?? asked());
  expect([asked(), result.current]).toEqual([question, question ? null : { kind: 'draft', draftId }]);
});

test('a form that Android has ended is there again with its photos, until it is left', async () => {
  const uri = `${editedFolder}a.jpg`;
  await files.writeBytes(uri, Uint8Array.of(1));
  const first = await open();
  const photo = newPhoto({ uri, width: 4, height: 3, source: 'gallery', latitude: -3, longitude: 114 });
  first.form.change({ note: 'Dahan', place: { name: 'Z1' }, photos: { sebelum: [photo] } });
  const { recordId } = first.form.getState();
  await endInBackground(first);

  const other = await open('B');
  expect(other.form.read()).toEqual(EMPTY);
  other.unmount();

  const again = await open();
  expect(again.form.getState()).toMatchObject({ recordId, changes: 1, notice: expect.stringContaining('belum') });
  expect(again.form.read()).toMatchObject({ note: 'Dahan', place: { name: 'Z1' } });
  expect(allPhotos(again.form.read())).toMatchObject([{ key: photo.key, stampedAt: photo.stampedAt, latitude: -3 }]);
  // Android may also take all screens away while the app runs on.
  again.appWindow.isOpen = false;
  again.unmount();
  const last = await open();
  expect(last.form.read().note).toBe('Dahan');
  last.unmount();
  await advanceUntil(async () => (await drafts()).length === 0);
});

test.each([
  ['stays without one', 'a', 'unstamped'],
  ['has the one that it gets meanwhile', 'b', 'ready'],
] as const)('a photo that waits for its stamp when the phone goes off %s', async (_, name, stage) => {
  const uri = `${editedFolder}${name}.jpg`;
  await files.writeBytes(uri, Uint8Array.of(1));
  const first = await open();
  const photo = newPhoto({ uri: `${editedFolder}a.jpg`, width: 4, height: 3, source: 'camera' });
  first.form.change({ photos: { sebelum: [photo] } });
  if (stage === 'ready') first.form.fill({ photos: { sebelum: [{ ...photo, stage, uri }] } });
  await advance(10);
  await endAtOnce(first);
  expect(allPhotos((await open()).form.read())).toMatchObject([{ key: photo.key, stage, uri }]);
});

test('what a form notes of its sending is stored before it sends', async () => {
  const first = await open('A', 'work-order');
  first.form.change({ note: 'Dahan' });
  await advance(10);
  beginSave(first.form);
  first.form.fill({ note: 'Dahan, terkirim' });
  await first.keep();
  expect(await storedNotes('work-order')).toEqual(['Dahan, terkirim']);
  first.unmount();
});

test('an edit that went straight to the server is only offered again if the record lacks it', async () => {
  const first = await openEdit();
  first.form.change({ note: 'Dahan patah ' });
  beginSave(first.form);
  await endInBackground(first);
  const other = await openEdit({ ...EDIT, note: 'Tiang miring' });
  await advanceUntil(other.isOutdated);
  other.unmount();
  const saved = await openEdit({ ...EDIT, note: 'Dahan patah', isWhole: false });
  await advanceUntil(async () => (await drafts('edit')).length === 0);
  expect([saved.isOutdated(), saved.form.getState().changes]).toEqual([false, 0]);
});

test('the author of an outdated edit reads what he has written, and nothing that his form remembered of the record', async () => {
  const openWith = (note: string) => {
    const values = { note, dimuat: { pelapor: 'Eko Prasetyo' } };
    const shape = { compared: ({ note }: typeof values) => ({ note }) };
    return renderHook(() => {
      const form = useEditForm('r1', 'edit', values);
      return { form, outdated: useLeftoverEdit(form, shape) };
    });
  };
  const first = openWith('');
  await advance(50);
  first.result.current.form.change({ note: 'Dahan patah' });
  await endInBackground(first);
  const again = openWith('Tiang miring');
  await advanceUntil(() => again.result.current.outdated !== null);
  expect(again.result.current.outdated?.sentences).toEqual(['Dahan patah']);
});

const EDIT = { note: '', isWhole: true, ocrStatus: null as object | null, photos: {} as Photos };

async function openEdit(values = EDIT) {
  const { result, unmount } = renderHook(() => {
    const form = useEditForm('r1', 'edit', values);
    return { form, outdated: useLeftoverEdit(form) };
  });
  await advance(50);
  return { form: result.current.form, unmount, isOutdated: () => result.current.outdated !== null };
}

test('an edit that Android has ended while a photo’s stamp was read doesn’t go on reading for ever', async () => {
  const first = await openEdit();
  first.form.change({ note: 'Dahan' });
  first.form.fill({ ocrStatus: { state: 'running', message: 'Membaca…' } });
  await endInBackground(first);
  const again = await openEdit();
  await advanceUntil(() => again.form.read().note === 'Dahan');
  expect(again.form.read().ocrStatus).toBeNull();
});

/** Lets the phone's clock have shown its time for long enough that something may be deleted by it. */
const trustClock = () => patientPurgeTime('u1', Date.now() - 2 * HOUR_MS);

test('one more tap on what has opened an interrupted edit doesn’t send it unread', async () => {
  const { toJSON } = render(<SisaKetukan />);
  act(() => ingatKetukan({ nativeEvent: { pageX: 180, pageY: 600 } as GestureResponderEvent['nativeEvent'] }));
  const first = await openEdit();
  first.form.change({ note: 'Dahan' });
  expect(toJSON()).toBeNull();
  await endInBackground(first);
  const again = await openEdit();
  await advanceUntil(() => again.form.getState().changes === 1);
  expect(toJSON()).not.toBeNull();
});

test('an edit that nobody comes back for goes after a month', async () => {
  await trustClock();
  const store = (id: string, days: number) =>
    formDraft.save('edit', 'u1', { id, title: '', data: {}, savedAt: Date.now() - days * DAY_MS });
  await store('old', 31);
  await store('new', 29);
  renderHook(() => useLeftoverEdit(useEditForm('r1', 'edit', { note: '' })));
  await advanceUntil(async () => (await formDraft.count('edit', 'u1')) === 1);
  expect(await formDraft.list('edit', 'u1')).toMatchObject([{ id: 'new' }]);
});

test('an edit outlasts a date that stands months ahead for a moment', async () => {
  const first = await openEdit();
  first.form.change({ note: 'Dahan' });
  await endInBackground(first);
  jest.setSystemTime(Date.now() + 90 * DAY_MS);
  const again = await openEdit();
  await advanceUntil(() => again.form.read().note === 'Dahan');
});

test('whoever comes back to an edit reads how many of its photos have gone from the phone', async () => {
  const first = await openEdit();
  const gone = newPhoto({ uri: `${editedFolder}gone.jpg`, width: 4, height: 3, source: 'gallery' });
  first.form.change({ photos: { sebelum: [gone] } });
  await endInBackground(first);
  const again = await openEdit();
  await advanceUntil(() => again.form.getState().changes === 1);
  expect(again.form.getState().notice).toMatch(/belum tersimpan\. 1 foto di isian ini sudah tidak ada di HP\.$/);
});

test('an edit is there again on a full phone, from which no old one can go', async () => {
  await trustClock();
  const first = await openEdit();
  first.form.change({ note: 'Dahan' });
  await endInBackground(first);
  await formDraft.save('edit', 'u1', { id: 'old', title: '', data: {}, savedAt: 0 });
  keyValueFaults.add(/^set/);
  const again = await openEdit();
  await advanceUntil(() => again.form.read().note === 'Dahan');
  keyValueFaults.clear();
});

test.each([
  ['', 'Dahan'],
  ['Dahan', ''],
])(
  'an edit from %j to %j is there again after its record has opened with less, as without a signal',
  async (note, mine) => {
    const first = await openEdit({ ...EDIT, note });
    first.form.change({ note: mine });
    await endInBackground(first);
    const withoutSignal = await openEdit({ ...EDIT, isWhole: false });
    await advanceUntil(withoutSignal.isOutdated);
    expect(withoutSignal.form.read().note).toBe('');
    withoutSignal.unmount();
    const again = await openEdit({ ...EDIT, note });
    await advanceUntil(() => again.form.read().note === mine);
  },
);

test('a form that a sign-out takes away waits for its own user', async () => {
  const { form, unmount } = await open();
  form.change({ note: 'Dahan' });
  act(() => signIn('u2'));
  unmount();
  await advanceUntil(async () => (await drafts()).length === 1);
  expect((await open()).form.read().note).toBe('');
  signIn();
  expect((await open()).form.read().note).toBe('Dahan');
});

test('what another version of the app has stored never breaks the form', () => {
  const stored = { note: ['a'], place: { name: 'Z1' }, gone: 1, photos: { sebelum: [] } };
  expect(SHAPE.fromDraft(stored)).toEqual({ note: '', place: { name: 'Z1' }, photos: { sebelum: [] } });
});

import { act, renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';

import { setAppState } from '@/platform/app-state/index.node';
import { AppWindowContext } from '@/platform/app-window';
import { files } from '@/platform/files';
import { editedFolder } from '@/platform/image-editor/folder';
import { keyValueFaults } from '@/platform/key-value/index.node';
import { patientPurgeTime } from '@/shared/db/purge-time';
import { getDb } from '@/shared/db/sqlite';
import { dalamSatuTransaksi } from '@/shared/sync/simpan-bersama';
import { sisipkanTandaTerima } from '@/shared/sync/tanda-terima';
import { DAY_MS, HOUR_MS } from '@/shared/util/durasi';
import { advance, advanceUntil, stopClock } from '@/testing/clock';
import { emptyPhone } from '@/testing/phone';
import { endInBackground } from '@/testing/put-away';
import { signIn } from '@/testing/sign-in';

import { formDraft } from './draft';
import { wholeDraft } from './draft-data';
import type { UnlistedForm } from './draft-id';
import { beginSave } from './form';
import { allPhotos, newPhoto, type WithPhotos } from './photos';
import { useEditForm, useForm } from './use-form';
import { useLeftover, useLeftoverEdit, useLeftoverOpening } from './use-leftover';

interface Values extends WithPhotos {
  note: string;
  place: { name: string } | null;
}

const EMPTY: Values = { note: '', place: null, photos: {} };
const SHAPE = wholeDraft(EMPTY, { title: () => 'A', lasting: (values) => values });

const drafts = (module: UnlistedForm = 'gangguan') => formDraft.list(module, 'u1');

/** Opens the form as its screen does: first what is left is looked for. */
async function open(title = 'A', module: UnlistedForm = 'gangguan') {
  const opening = renderHook(() => useLeftoverOpening({ kind: 'new' }, module, (other) => other === title));
  await advanceUntil(() => opening.result.current);
  const appWindow = { isOpen: true };
  const form = renderHook(
    () => {
      const form = useForm(opening.result.current!, () => EMPTY);
      const discard = useLeftover(form, module, SHAPE);
      return { form, discard };
    },
    {
      wrapper: ({ children }: { children: ReactNode }) => (
        <AppWindowContext value={appWindow}>{children}</AppWindowContext>
      ),
    },
  );
  await advanceUntil(() => form.result.current.form.getState().status === 'filling');
  return { ...form.result.current, unmount: form.unmount, appWindow };
}

beforeEach(async () => {
  jest.useRealTimers();
  await emptyPhone();
  signIn();
  stopClock();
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

test('a photo that was taken right before a call is kept with the stamp that it gets meanwhile', async () => {
  const [bare, stamped] = [`${editedFolder}a.jpg`, `${editedFolder}b.jpg`];
  await files.writeBytes(stamped, Uint8Array.of(1));
  const first = await open();
  const photo = newPhoto({ uri: bare, width: 4, height: 3, source: 'camera' });
  first.form.change({ photos: { sebelum: [photo] } });
  act(() => setAppState('background'));
  await advanceUntil(async () => (await drafts()).length === 1);
  first.form.fill({ photos: { sebelum: [{ ...photo, stage: 'ready', uri: stamped }] } });
  await endInBackground(first);
  expect(allPhotos((await open()).form.read())).toMatchObject([{ key: photo.key, stage: 'ready', uri: stamped }]);
});

test('a form that is ended before its save is done is there again, and gone once it is done', async () => {
  const first = await open();
  first.form.change({ note: 'Dahan' });
  beginSave(first.form);
  await endInBackground(first);
  const again = await open();
  expect(again.form.read().note).toBe('Dahan');

  beginSave(again.form);
  act(() => setAppState('background'));
  await advance(100);
  expect(await drafts()).toHaveLength(1);
  again.form.setState({ status: 'done' });
  await advanceUntil(async () => (await drafts()).length === 0);
});

test('a form whose report was stored right before the app ended is not there again, since it would take the next one’s place', async () => {
  const first = await open();
  first.form.change({ note: 'Dahan' });
  await endInBackground(first);
  const laporanId = first.form.getState().recordId;
  await getDb().transaction((tx) => sisipkanTandaTerima(tx, { laporanId, draftId: null }));
  expect((await open()).form.read()).toEqual(EMPTY);
});

test('what was kept before is there again when the app is opened during a save that then fails', async () => {
  const first = await open();
  first.form.change({ note: 'Dahan' });
  await endInBackground(first);
  const again = await open();
  again.form.change({ note: 'Tiang' });
  beginSave(again.form);
  act(() => setAppState('background'));
  await advanceUntil(async () => (await drafts())[0]?.data.note === 'Tiang');
  act(() => setAppState('active'));
  await advance(100);
  again.form.setState({ status: 'filling' });
  await advanceUntil(async () => (await drafts())[0]?.data.note === 'Dahan');
});

test('a form that could be sent twice is kept only once its save has failed', async () => {
  const first = await open('A', 'rencana');
  first.form.change({ note: 'Dahan' });
  beginSave(first.form);
  first.discard();
  act(() => setAppState('background'));
  await advance(100);
  expect(await drafts('rencana')).toEqual([]);
  first.form.setState({ status: 'filling' });
  await advanceUntil(async () => (await drafts('rencana')).length === 1);
  await endInBackground(first);
  expect((await open('A', 'rencana')).form.read().note).toBe('Dahan');
});

test('an edit that is ended before its save is done is there again, unless the outbox holds it by then', async () => {
  const first = await openEdit();
  first.form.change({ note: 'Dahan' });
  beginSave(first.form);
  await endInBackground(first);
  const again = await openEdit();
  await advanceUntil(() => again.form.read().note === 'Dahan');

  beginSave(again.form);
  await endInBackground(again);
  const draftId = again.form.getState().draft!.id;
  await dalamSatuTransaksi({ fotos: [], userId: 'u1', draftId }, () => Promise.resolve());
  const last = await openEdit({ ...EDIT, note: 'Dahan' });
  await advance(100);
  expect([last.form.getState().changes, last.isOutdated()]).toEqual([0, false]);
});

test.each([
  ['is forgotten once it is saved', 'done', 0],
  ['is kept when the server refuses it, although the outbox held it for a moment', 'filling', 1],
] as const)('an edit that is being saved in the background %s', async (_, status, kept) => {
  const { form } = await openEdit();
  form.change({ note: 'Dahan' });
  beginSave(form);
  act(() => setAppState('background'));
  await advanceUntil(async () => (await drafts('edit')).length === 1);
  const draftId = form.getState().draft!.id;
  await dalamSatuTransaksi({ fotos: [], userId: 'u1', draftId }, () => Promise.resolve());
  form.setState({ status });
  await advance(100);
  expect(await drafts('edit')).toHaveLength(kept);
  act(() => setAppState('active'));
  await advanceUntil(async () => (await drafts('edit')).length === 0);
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

const EDIT = { note: '', isWhole: true, ocrStatus: null as object | null };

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
  signIn('u2');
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

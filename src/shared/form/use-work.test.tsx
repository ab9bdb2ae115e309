import { renderHook, waitFor } from '@testing-library/react-native';

import { hariIniLokal } from '@/shared/util/hari';
import type { PlainObject } from '@/shared/util/json';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';

import { formDraft } from './draft';
import type { DraftShape } from './draft-data';
import type { RouteParams } from './opening';
import { useDraft } from './use-draft';
import { useForm } from './use-form';
import { useWorkOpening } from './use-work';

const MODULE = 'pengukuran-gardu';
const SHAPE: DraftShape<PlainObject> = { title: () => '', toDraft: (values) => values, fromDraft: (data) => data };

const tanggal = hariIniLokal();

/** From the oldest to the newest. */
const DRAFTS: Record<string, PlainObject> = {
  order: { workOrder: { id: 'w1' }, asetGarduId: 'g1', waktu: 'Siang', tanggal },
  otherOrder: { workOrder: { id: 'w2' }, asetGarduId: 'g2', waktu: 'Siang', tanggal },
  finding: { temuanId: 't1' },
  day: { workOrder: null, asetGarduId: 'g1', waktu: 'Siang', tanggal },
  night: { workOrder: null, asetGarduId: 'g1', waktu: 'Malam', tanggal },
  weeksAgo: { workOrder: null, asetGarduId: 'g3', waktu: 'Siang', tanggal: '2020-11-05' },
  ofNothing: { workOrder: null, asetGarduId: null, waktu: null, temuanId: null },
};
const idOf = (name: string) => `d_${name.toLowerCase()}_0`;

const save = (name: string, savedAt: number) =>
  formDraft.save(MODULE, 'u1', { id: idOf(name), title: '', data: DRAFTS[name]!, savedAt });

async function open(params: RouteParams) {
  const { result, rerender } = renderHook(() => useWorkOpening(MODULE, params));
  await waitFor(() => expect(result.current).not.toBeNull());
  return { result, rerender };
}

beforeEach(async () => {
  await emptyPhone();
  signIn();
});

test.each<[story: string, params: RouteParams, opened: string | null]>([
  ['an order opens its own draft, not a newer one that has none', { workOrderId: 'w1', asetGarduId: 'g1' }, 'order'],
  ['an order without a draft leaves those of others alone', { workOrderId: 'w3', asetGarduId: 'g1' }, null],
  ['a finding opens its draft', { fromTemuan: 't1' }, 'finding'],
  ['a finding without a draft opens an empty form', { fromTemuan: 't2' }, null],
  ['by day', { asetGarduId: 'g1', waktu: 'Siang' }, 'day'],
  ['by night', { asetGarduId: 'g1', waktu: 'Malam' }, 'night'],
  ['at the other time of day', { asetGarduId: 'g2', waktu: 'Malam' }, null],
  ['a measurement that was left weeks ago', { asetGarduId: 'g3', waktu: 'Siang' }, null],
  ['a substation alone, where there may be any work', { asetGarduId: 'g1' }, null],
  ['a measurement that is due was begun from its order', { asetGarduId: 'g2', waktu: 'Siang' }, 'otherOrder'],
  ['an address that names a draft opens just that', { draftId: idOf('day'), workOrderId: 'w1' }, 'day'],
])('%s', async (_, params, opened) => {
  for (const [at, name] of Object.keys(DRAFTS).entries()) await save(name, at);
  const { result } = await open(params);
  expect(result.current).toMatchObject(opened ? { kind: 'draft', draftId: idOf(opened) } : { kind: 'new' });
});

test.each([
  ['goes on with the one that was begun there today', tanggal, 'draft'],
  ['is a new one on another day', '2020-11-05', 'new'],
])('a balancing that is opened from the map %s', async (_, hari, kind) => {
  const data = { workOrder: null, asetGarduId: 'g1', tanggal: hari };
  await formDraft.save('penyeimbangan-gardu', 'u1', { title: '', data });
  const { result } = renderHook(() => useWorkOpening('penyeimbangan-gardu', { asetGarduId: 'g1' }));
  await waitFor(() => expect(result.current?.kind).toBe(kind));
});

test('a form for no work opens at once', async () => {
  await save('ofNothing', 0);
  const { result } = renderHook(() => useWorkOpening(MODULE, { workOrderId: ' ', fromTemuan: '', fokus: '1' }));
  expect(result.current).toEqual({ kind: 'new' });
});

test('a form stays what it was opened as when its user saves a draft in it', async () => {
  const params = { fromTemuan: 't1' };
  const { result, rerender } = await open(params);
  const form = renderHook(() =>
    useDraft(
      useForm(result.current!, () => ({ temuanId: 't1' })),
      MODULE,
      SHAPE,
    ),
  );
  await form.result.current.save();
  rerender({});
  expect(result.current).toEqual({ kind: 'new' });
  // Whoever opens it anew continues that draft.
  form.unmount();
  expect((await open(params)).result.current).toMatchObject({ kind: 'draft' });
});

test.each([
  ['that was found', { fromTemuan: 't1' }, 'Melanjutkan isian Anda dari 30 Des 2026 · 19:14.'],
  ['that its user has picked', { draftId: idOf('finding') }, null],
])('the form of a draft %s says %j', async (_, params, notice) => {
  await save('finding', Date.parse('2026-12-30T19:14:00+08:00'));
  const { result } = await open(params);
  const form = renderHook(() => {
    const form = useForm(result.current!, (): PlainObject => ({}));
    useDraft(form, MODULE, SHAPE);
    return form;
  });
  await waitFor(() => expect(form.result.current.getState().status).toBe('filling'));
  expect(form.result.current.getState().notice).toBe(notice);
});

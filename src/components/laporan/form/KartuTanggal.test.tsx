import { act, fireEvent, screen } from '@testing-library/react-native';

import { setAppState } from '@/platform/app-state/index.node';
import { openedPickers } from '@/platform/date-picker/index.node';
import { createForm } from '@/shared/form/form';
import type { Opening } from '@/shared/form/opening';
import { usePhoneClock } from '@/shared/network/phone-clock';
import { renderPiece } from '@/testing/render';

import { KartuTanggal } from './KartuTanggal';

afterEach(() => {
  jest.useRealTimers();
  usePhoneClock.setState({ isWrong: false });
});

test.each<[string, Opening, object, string]>([
  ['that was left untouched', { kind: 'new' }, {}, '2026-01-06'],
  ['with input', { kind: 'new' }, { catatan: 'Malam' }, '2026-01-05'],
  ['of a draft', { kind: 'draft', draftId: 'd_1_a' }, {}, '2026-01-05'],
])('a form %s overnight', (_, opening, isian, tanggal) => {
  jest.useFakeTimers({ now: new Date('2026-01-05T23:50:00+08:00') });
  const form = createForm(opening, { tanggal: '2026-01-05', catatan: '' }, 'filling');
  renderPiece(<KartuTanggal form={form} />);
  if (Object.keys(isian).length > 0) form.change(isian);
  jest.setSystemTime(new Date('2026-01-06T08:00:00+08:00'));
  act(() => setAppState('active'));
  expect(form.read().tanggal).toBe(tanggal);

  fireEvent.press(screen.getByText(/2026$/));
  expect(openedPickers.at(-1)).toMatchObject({ initial: tanggal, max: '2026-01-06' });
});

test.each([
  ['takes the right one', {}, '2026-01-05'],
  ['keeps one that was chosen', { tanggal: '2023-12-30' }, '2023-12-30'],
])('a form with the false day of a phone whose date is put right %s', (_, isian, tanggal) => {
  jest.useFakeTimers({ now: new Date('2024-01-01T08:00:00+08:00') });
  usePhoneClock.setState({ isWrong: true });
  const form = createForm({ kind: 'new' }, { tanggal: '2024-01-01', catatan: '' }, 'filling');
  renderPiece(<KartuTanggal form={form} />);
  act(() => form.change({ catatan: 'Pohon', ...isian }));
  jest.setSystemTime(new Date('2026-01-05T08:10:00+08:00'));
  act(() => setAppState('active'));
  act(() => usePhoneClock.setState({ isWrong: false }));
  expect(form.read().tanggal).toBe(tanggal);
});

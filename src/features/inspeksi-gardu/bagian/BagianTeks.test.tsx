import { act, fireEvent, screen } from '@testing-library/react-native';

import { setAppState } from '@/platform/app-state/index.node';
import { createForm } from '@/shared/form/form';
import { renderPiece } from '@/testing/render';

import { isianBaru } from '../form/isian';
import { alasanBelum } from '../form/periksa';
import { BagianCatatanInspeksi, BagianTanggalInspeksi } from './BagianTeks';

afterEach(() => jest.useRealTimers());

test.each([
  ['was left untouched', {}, '2026-01-06', /^Bawaan hari ini/],
  ['has input', { catatan: 'Malam' }, '2026-01-05', /^Laporan susulan/],
])('an inspection’s form that was opened yesterday, and %s, knows what day it is', (_, isian, tanggal, keterangan) => {
  jest.useFakeTimers({ now: new Date('2026-01-05T20:00:00+08:00') });
  const form = createForm({ kind: 'new' }, isianBaru(1, '2026-01-05'), 'filling');
  renderPiece(<BagianTanggalInspeksi form={form} />);
  if (Object.keys(isian).length > 0) act(() => form.change(isian));
  jest.setSystemTime(new Date('2026-01-06T08:00:00+08:00'));
  act(() => setAppState('active'));

  expect(form.read().tanggalInspeksi).toBe(tanggal);
  expect(screen.getByText(keterangan)).toBeTruthy();
  act(() => form.change({ tanggalInspeksi: '2026-01-06' }));
  expect(alasanBelum(form.read(), '2026-01-06')).toBe('pilih gardu');
});

test('a note that is too long ends before an emoji, and not with half of one, which others would read as “�”', () => {
  const form = createForm({ kind: 'new' }, isianBaru(1, '2026-01-05'), 'filling');
  renderPiece(<BagianCatatanInspeksi form={form} />);
  const awal = 'a'.repeat(1999);
  fireEvent.changeText(screen.getByLabelText('Catatan'), `${awal}😀`);
  expect(form.read().catatan).toBe(awal);
});

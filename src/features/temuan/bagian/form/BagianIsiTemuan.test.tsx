import { act, fireEvent, screen } from '@testing-library/react-native';

import { openedPickers } from '@/platform/date-picker/index.node';
import { createForm } from '@/shared/form/form';
import { buatPenampung } from '@/shared/lokasi/penampung';
import { todayWita } from '@/shared/util/wita';
import { renderPiece } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { isianBaru } from '../../form/isian';
import { BagianTanggalTemuan } from './BagianIsiTemuan';
import { BagianTitik } from './BagianTitik';

const buat = () => createForm({ kind: 'new' }, isianBaru(todayWita(), 'JARINGAN'), 'filling');

test('a finding can’t be dated ahead', () => {
  renderPiece(<BagianTanggalTemuan form={buat()} />);
  fireEvent.press(screen.getByText(/\d{4}$/));
  expect(openedPickers.at(-1)).toMatchObject({ max: todayWita() });
});

test('the form of a finding says why the phone has no position', () => {
  signIn();
  const lokasi = buatPenampung();
  renderPiece(<BagianTitik form={buat()} lokasi={lokasi} />);
  act(() => lokasi.set({ location: null, isLoading: false, isRequested: false, error: 'Lokasi HP mati' }));
  expect(screen.getByText(/^GPS gagal: Lokasi HP mati/)).toBeTruthy();
});

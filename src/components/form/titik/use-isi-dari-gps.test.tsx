import { renderHook } from '@testing-library/react-native';

import { createForm } from '@/shared/form/form';
import type { Opening } from '@/shared/form/opening';
import { buatPenampung } from '@/shared/lokasi/penampung';

import { TITIK_KOSONG } from './aturan';
import { useIsiDariGps } from './use-isi-dari-gps';

test.each<[string, Opening]>([
  ['-3.3', { kind: 'new' }],
  ['-3.3', { kind: 'draft', draftId: 'd_1_a' }],
  ['', { kind: 'edit', id: 'l1', mode: 'edit' }],
])('the phone gives the latitude "%s" to a form without a point: %j', (latitude, opening) => {
  const form = createForm(opening, TITIK_KOSONG, 'filling');
  const lokasi = buatPenampung();
  renderHook(() => useIsiDariGps(form, lokasi));
  lokasi.set({
    location: { latitude: -3.3, longitude: 114.6, accuracy: 5, timestamp: 0 },
    isLoading: false,
    isRequested: false,
    error: null,
  });
  expect(form.read().latitude).toBe(latitude);
});

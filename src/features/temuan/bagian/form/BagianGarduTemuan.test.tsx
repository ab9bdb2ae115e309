import { act, fireEvent, screen } from '@testing-library/react-native';

import { titikDari } from '@/components/form/titik/aturan';
import { rowToAsetGardu } from '@/features/gardu/rekaman';
import { createForm } from '@/shared/form/form';
import { newPhoto } from '@/shared/form/photos';
import { buatPenampung } from '@/shared/lokasi/penampung';
import { renderPiece } from '@/testing/render';
import { deliver } from '@/testing/replika';

import { isianBaru, pilihGardu, type IsianTemuan } from '../../form/isian';
import { BagianGarduTemuan } from './BagianGarduTemuan';

const SAYA = { latitude: -4, longitude: 122.5 };

test.each([
  ['the phone knows only roughly', 'GPS', true],
  ['the camera knew only roughly', 'EXIF', true],
  ['was set on the map', 'MAP', false],
] as const)('substations near a point that %s, also when one was chosen', async (_, sumber, diragukan) => {
  await deliver('aset_gardu', [{ kode_gardu: 'GT-1', ...SAYA }]);
  const lokasi = buatPenampung();
  const location = { ...SAYA, accuracy: 300, timestamp: 0 };
  lokasi.set({ location, isLoading: false, isRequested: false, error: null });
  const kondisi = [
    newPhoto({ uri: 'file:///foto.jpg', width: 4, height: 3, source: 'camera', ...SAYA, accuracy: 300 }),
  ];
  const isian: IsianTemuan = { ...isianBaru('2026-01-01', 'GARDU'), ...titikDari(SAYA, sumber), photos: { kondisi } };
  renderPiece(<BagianGarduTemuan form={createForm({ kind: 'new' }, isian, 'filling')} lokasi={lokasi} />);
  const diperingatkan = async () => {
    await screen.findByLabelText(/^Gardu GT-1/);
    return screen.queryByText('Akurasi GPS ±300 m — periksa lagi gardunya.') !== null;
  };
  expect(await diperingatkan()).toBe(diragukan);
  fireEvent.press(screen.getByLabelText(/^Gardu GT-1/));
  fireEvent.press(await screen.findByLabelText('Ganti gardu'));
  expect(await diperingatkan()).toBe(diragukan);
});

test('a substation that was chosen on the map for a finding without a point is as far away as the officer', () => {
  const gardu = rowToAsetGardu({ id: 'g1', kode_gardu: 'GT-1', ...SAYA, latitude: SAYA.latitude + 0.01 });
  const kosong = isianBaru('2026-01-01', 'GARDU');
  const form = createForm<IsianTemuan>({ kind: 'new' }, { ...kosong, ...pilihGardu(gardu, kosong, null) }, 'filling');
  const lokasi = buatPenampung();
  renderPiece(<BagianGarduTemuan form={form} lokasi={lokasi} />);
  expect(screen.queryByText(/\d k?m$/)).toBeNull();
  const location = { ...SAYA, accuracy: 5, timestamp: 0 };
  act(() => lokasi.set({ location, isLoading: false, isRequested: false, error: null }));
  expect(screen.getByText('1.1 km')).toBeTruthy();
});

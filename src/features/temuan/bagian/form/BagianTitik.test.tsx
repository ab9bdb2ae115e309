import { act, screen } from '@testing-library/react-native';

import { titikDari } from '@/components/form/titik/aturan';
import { receiver } from '@/platform/location/index.node';
import { createForm } from '@/shared/form/form';
import { newPhoto } from '@/shared/form/photos';
import { advance } from '@/testing/clock';
import { openMapAtRoughPlace, renderWithPlace, ROUGH_PLACE } from '@/testing/place';

import { isianBaru, titikTemuan, type IsianTemuan } from '../../form/isian';
import { BagianTitik } from './BagianTitik';

test('a map that is opened while the phone knows its place only roughly goes to the exact place when that is known', async () => {
  const isian = { ...isianBaru('2026-01-01', 'JARINGAN'), ...titikDari(ROUGH_PLACE, 'GPS') };
  const form = createForm<IsianTemuan>({ kind: 'new' }, isian, 'filling');
  renderWithPlace((lokasi) => <BagianTitik form={form} lokasi={lokasi} />);
  expect(await openMapAtRoughPlace()).toEqual([-3.41]);
});

test('beside the point of a photo stands how exactly the camera knew it, and not how exactly the phone knows its place now', async () => {
  const foto = newPhoto({ uri: 'file:///a.jpg', width: 3, height: 4, source: 'camera', ...ROUGH_PLACE, accuracy: 900 });
  const isian = {
    ...isianBaru('2026-01-01', 'JARINGAN'),
    ...titikDari(ROUGH_PLACE, 'EXIF'),
    photos: { kondisi: [foto] },
  };
  const form = createForm<IsianTemuan>({ kind: 'new' }, isian, 'filling');
  renderWithPlace((lokasi) => <BagianTitik form={form} lokasi={lokasi} />);
  await advance(1000);
  act(() => receiver.moveTo({ ...ROUGH_PLACE, accuracy: 5, timestamp: Date.now() }));
  expect(screen.getByText('✓ Dari EXIF foto · akurasi ±900 m')).toBeTruthy();
});

test('the point of a photo that was taken before its camera knew the place is called a guess where the phone knew it only roughly', async () => {
  const form = createForm({ kind: 'new' }, isianBaru('2026-01-01', 'JARINGAN'), 'filling');
  renderWithPlace((lokasi) => <BagianTitik form={form} lokasi={lokasi} />);
  await advance(1000);
  act(() => receiver.moveTo({ ...ROUGH_PLACE, accuracy: 900, timestamp: Date.now() }));
  act(() => form.change(titikTemuan({ jenis: 'kamera' }, form.read(), ROUGH_PLACE)!));
  act(() => receiver.moveTo({ ...ROUGH_PLACE, latitude: -3.41, accuracy: 5, timestamp: Date.now() }));
  expect(screen.getByText('Akurasi GPS ±900 m — periksa lagi titiknya.')).toBeTruthy();
});

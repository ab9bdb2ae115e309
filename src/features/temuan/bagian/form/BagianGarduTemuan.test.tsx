import { screen } from '@testing-library/react-native';

import { titikDari } from '@/components/form/titik/aturan';
import { createForm } from '@/shared/form/form';
import { buatPenampung } from '@/shared/lokasi/penampung';
import { renderPiece } from '@/testing/render';
import { deliver } from '@/testing/replika';

import { isianBaru, type IsianTemuan } from '../../form/isian';
import { BagianGarduTemuan } from './BagianGarduTemuan';

const SAYA = { latitude: -4, longitude: 122.5 };

test.each([
  ['the phone knows only roughly', 'GPS', true],
  ['was set on the map', 'MAP', false],
] as const)('substations near a point that %s', async (_, sumber, diragukan) => {
  await deliver('aset_gardu', [{ kode_gardu: 'GT-1', ...SAYA }]);
  const lokasi = buatPenampung();
  const location = { ...SAYA, accuracy: 300, timestamp: 0 };
  lokasi.set({ location, isLoading: false, isRequested: false, error: null });
  const isian: IsianTemuan = { ...isianBaru('2026-01-01', 'GARDU'), ...titikDari(SAYA, sumber) };
  renderPiece(<BagianGarduTemuan form={createForm({ kind: 'new' }, isian, 'filling')} lokasi={lokasi} />);
  await screen.findByLabelText(/^Gardu GT-1/);
  expect(screen.queryByText('Akurasi GPS ±300 m — periksa lagi gardunya.') !== null).toBe(diragukan);
});

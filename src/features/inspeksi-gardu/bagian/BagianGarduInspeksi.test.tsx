import { screen } from '@testing-library/react-native';

import { rowToAsetGardu } from '@/features/gardu/rekaman';
import { receiver } from '@/platform/location/index.node';
import { createForm } from '@/shared/form/form';
import { buatPenampung } from '@/shared/lokasi/penampung';
import { todayWita } from '@/shared/util/wita';
import { renderPiece } from '@/testing/render';

import { denganGardu, isianBaru } from '../form/isian';
import { BagianGarduInspeksi } from './BagianGarduInspeksi';

const DI_GARDU = { latitude: -4, longitude: 122.5 };
const DIBULATKAN = { ...DI_GARDU, latitude: -4.01, accuracy: 2000, timestamp: 0 };

test.each([
  ['has refused his position', null, 'Akses lokasi ditolak', /tercatat susulan\. Akses lokasi ditolak$/],
  ['allows only a rough one', DIBULATKAN, null, /1,1 km .* tercatat susulan\. HP hanya memberi perkiraan lokasi/],
])('who %s reads why he counts as absent', async (_, location, error, teks) => {
  receiver.isApproximate = location !== null;
  const lokasi = buatPenampung();
  lokasi.set({ location, error, isLoading: false, isRequested: false });
  const isian = isianBaru(1, todayWita());
  const gardu = denganGardu(rowToAsetGardu({ id: 'g1', kode_gardu: 'GT-1', ...DI_GARDU }))(isian);
  renderPiece(
    <BagianGarduInspeksi form={createForm({ kind: 'new' }, { ...isian, ...gardu }, 'filling')} lokasi={lokasi} />,
  );
  await screen.findByText(teks);
});

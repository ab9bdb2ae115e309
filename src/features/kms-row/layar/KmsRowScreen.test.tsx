import { screen } from '@testing-library/react-native';

import { apiClient } from '@/shared/api/client';
import { hariIniLokal } from '@/shared/util/hari';
import { layOutHeader } from '@/testing/layout';
import { emptyPhone } from '@/testing/phone';
import { renderPiece } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { KmsRowScreen } from './KmsRowScreen';

test('the dashboard says how many of its kilometres are only planned, and how many reports aren’t approved', async () => {
  await emptyPhone();
  signIn({ role: 'MANAGER_UP3' });
  const laporan = [{ rencanaKms: 4, realisasiKms: 3 }, { rencanaKms: 2.5 }].map((km, i) => ({
    id: `k${i}`,
    idLaporan: `KMS-${i}`,
    status: i === 0 ? 'CLOSED' : 'REJECT',
    tanggal: hariIniLokal(),
    ...km,
  }));
  jest
    .spyOn(apiClient, 'get')
    .mockResolvedValue({ data: { total: 2, count: 2, limit: 9, offset: 0, laporan } } as never);
  renderPiece(<KmsRowScreen />);
  layOutHeader();
  await screen.findByText('Km/hari, grafik, dan tabel memuat 2,5 km rencana dari laporan tanpa realisasi.');
  screen.getByText(/^Termasuk 1 laporan yang belum disetujui/);
});

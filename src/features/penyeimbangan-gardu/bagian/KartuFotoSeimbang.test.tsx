import { screen } from '@testing-library/react-native';

import type { PenyeimbanganGardu } from '@/shared/schemas/penyeimbangan-gardu';
import { advanceUntil, stopClock } from '@/testing/clock';
import { antreFoto } from '@/testing/foto-rows';
import { emptyPhone } from '@/testing/phone';
import { renderPiece } from '@/testing/render';

import { KartuFotoSeimbang } from './KartuFotoSeimbang';

test('a balancing that the server has shows its readings’ photos and its evidence that still wait', async () => {
  await emptyPhone();
  const tempat = { laporanType: 'laporan_penyeimbangan_gardu', laporanId: 'l1' };
  await antreFoto('r', { ...tempat, group: 'phasa', phasa: 'r', whenSlot: 'sesudah' });
  await antreFoto('menunggu', { ...tempat, group: 'eviden_gardu' });
  await antreFoto('jawaban-hilang', { ...tempat, group: 'eviden_gardu' });
  const laporan = { id: 'l1', fotoEvidenGarduUrls: ['https://h/foto/jawaban-hilang/a.jpg'], fotoRSesudahUrl: null };
  stopClock();
  renderPiece(<KartuFotoSeimbang laporan={laporan as unknown as PenyeimbanganGardu} />);
  await advanceUntil(() => screen.queryByText('3 foto tersimpan'));
  expect(screen.getAllByLabelText(/^Perbesar foto/)).toHaveLength(1);
});

import { screen } from '@testing-library/react-native';

import type { PengukuranGardu } from '@/shared/schemas/pengukuran-gardu';
import { advanceUntil, stopClock } from '@/testing/clock';
import { antreFoto } from '@/testing/foto-rows';
import { emptyPhone } from '@/testing/phone';
import { renderPiece } from '@/testing/render';

import { IsiPengukuran } from './IsiPengukuran';

test('a measurement that the server has shows the photos of its readings that still wait, each in its direction', async () => {
  await emptyPhone();
  const tempat = { laporanType: 'laporan_pengukuran_gardu', laporanId: 'l1', group: 'phasa' };
  await antreFoto('satu', { ...tempat, phasa: 'r', parentChildId: 'a' });
  await antreFoto('dua', { ...tempat, phasa: 'fn', parentChildId: 'b' });
  const jurusan = [
    { id: 'a', nomor: 1, r: 10, fotoRUrl: null, fotoSUrl: 'https://foto/s.jpg' },
    { id: 'b', nomor: 2, r: 20, fotoFnUrl: null },
  ];
  stopClock();
  renderPiece(<IsiPengukuran laporan={{ id: 'l1', mode: 'JURUSAN', jurusan } as PengukuranGardu} />);
  await advanceUntil(() => screen.queryByText('3 dari 12 foto'));
  for (const nama of ['R jurusan 1', 'S jurusan 1', 'FN jurusan 2'])
    expect(screen.getByLabelText(`Perbesar foto pengukuran ${nama}`)).toBeTruthy();
});

test('an old copy that lacks the directions says so, and not that their photos were never taken', () => {
  renderPiece(<IsiPengukuran laporan={{ id: 'l2', mode: 'JURUSAN', r: 30 } as PengukuranGardu} />);
  expect(screen.getByText(/rinciannya belum termuat/)).toBeTruthy();
  expect(screen.queryByText(/fase tanpa foto/)).toBeNull();
});

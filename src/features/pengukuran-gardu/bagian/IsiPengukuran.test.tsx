import { screen } from '@testing-library/react-native';

import { MuatUlangLaporan } from '@/components/laporan/detail/use-tunggu-foto';
import type { PengukuranGardu } from '@/shared/schemas/pengukuran-gardu';
import { advance, advanceUntil, stopClock } from '@/testing/clock';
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
  expect(screen.queryByText(/foto belum sampai|tanpa foto/)).toBeNull();
});

test('an approver reads that photos are still on their way, and sees them once they have arrived', async () => {
  await emptyPhone();
  stopClock();
  const muatUlang = jest.fn(() => Promise.resolve());
  const foto = { fotoRUrl: 'https://foto/r.jpg', fotoSUrl: 'https://foto/s.jpg', fotoTUrl: 'https://foto/t.jpg' };
  const isi = (lain: object) => {
    const laporan = { id: 'l3', mode: 'INDUK', r: 10, s: 12, t: 11, n: 2, ff: 400, fn: 230, ...foto, ...lain };
    return (
      <MuatUlangLaporan value={muatUlang}>
        <IsiPengukuran laporan={laporan as PengukuranGardu} />
      </MuatUlangLaporan>
    );
  };
  const { rerender } = renderPiece(isi({}));
  await advance(20_000);
  expect(screen.getByText(/^3 foto belum sampai/)).toBeTruthy();
  expect(screen.getByLabelText('Foto N: Foto belum sampai')).toBeTruthy();
  const selamaMenunggu = muatUlang.mock.calls.length;
  expect(selamaMenunggu).toBeGreaterThan(1);

  rerender(isi({ fotoNUrl: 'https://foto/n.jpg', fotoFfUrl: 'https://foto/ff.jpg', fotoFnUrl: 'https://foto/fn.jpg' }));
  await advance(120_000);
  expect(muatUlang).toHaveBeenCalledTimes(selamaMenunggu);
});

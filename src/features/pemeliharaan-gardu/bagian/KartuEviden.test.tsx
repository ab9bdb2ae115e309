import { screen } from '@testing-library/react-native';

import { MuatUlangLaporan } from '@/components/laporan/detail/use-tunggu-foto';
import type { GarduPemeliharaanEviden as Baris } from '@/shared/schemas/pemeliharaan-gardu';
import { advance, stopClock } from '@/testing/clock';
import { emptyPhone } from '@/testing/phone';
import { renderPiece } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { KartuEviden } from './KartuEviden';

test('an approver reads that the photos of an evidence row may still come, and sees them once they have arrived', async () => {
  await emptyPhone();
  signIn('tl');
  stopClock();
  const muatUlang = jest.fn(() => Promise.resolve());
  const kartu = (fotoSebelumUrls: string[], laporan = {}) => (
    <MuatUlangLaporan value={muatUlang}>
      <KartuEviden
        laporan={{ id: 'l1', status: 'PENDING', createdBy: 'regu', ...laporan }}
        eviden={[{ id: 'e1', jenis: 'Nameplate', fotoSebelumUrls } as Baris]}
      />
    </MuatUlangLaporan>
  );
  const { rerender } = renderPiece(kartu([]));
  await advance(20_000);
  screen.getByText(/^Foto mungkin belum sampai/);
  const selamaMenunggu = muatUlang.mock.calls.length;
  expect(selamaMenunggu).toBeGreaterThan(1);

  // A row needn't have any: once the report is approved, nobody waits, and its author never does.
  for (const selesai of [
    kartu(['https://foto/a.jpg']),
    kartu([], { status: 'CLOSED' }),
    kartu([], { createdBy: 'tl' }),
  ]) {
    rerender(selesai);
    await advance(120_000);
    expect(screen.queryByText(/belum sampai/)).toBeNull();
    expect(muatUlang).toHaveBeenCalledTimes(selamaMenunggu);
  }
});

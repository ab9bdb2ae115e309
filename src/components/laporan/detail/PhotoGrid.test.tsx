import { screen } from '@testing-library/react-native';

import { buildFotoGarduUrl } from '@/shared/foto/alamat';
import { grupFotoLaporan } from '@/shared/laporan/foto-grup';
import { advance, stopClock } from '@/testing/clock';
import { emptyPhone } from '@/testing/phone';
import { renderPiece } from '@/testing/render';

import { KartuFotoLaporan } from './PhotoGrid';
import { MuatUlangLaporan } from './use-tunggu-foto';

test.each([
  ['demands', { wajib: ['sebelum', 'sesudah'] }, 'Sesudah · belum sampai'],
  ['has room for, and most reports have', { wajib: ['sebelum'], lazim: ['sesudah'] }, /mungkin belum sampai$/],
])('an approver waits for each photo that the form %s, also once the first has arrived', async (_, grup, kabar) => {
  await emptyPhone();
  stopClock();
  const muatUlang = jest.fn(() => Promise.resolve());
  const kartu = (foto: object) => (
    <MuatUlangLaporan value={muatUlang}>
      <KartuFotoLaporan
        judul="Foto"
        laporanType="laporan_pemeliharaan_gardu"
        laporanId="l1"
        groups={grupFotoLaporan(foto)}
        {...grup}
        alamat={buildFotoGarduUrl}
      />
    </MuatUlangLaporan>
  );
  const { rerender } = renderPiece(kartu({ fotoSebelumUrls: ['https://foto/a.jpg'] }));
  await advance(20_000);
  screen.getByText(kabar);
  const selamaMenunggu = muatUlang.mock.calls.length;
  expect(selamaMenunggu).toBeGreaterThan(1);

  rerender(kartu({ fotoSebelumUrls: ['https://foto/a.jpg'], fotoSesudahUrls: ['https://foto/b.jpg'] }));
  await advance(120_000);
  expect(muatUlang).toHaveBeenCalledTimes(selamaMenunggu);
});

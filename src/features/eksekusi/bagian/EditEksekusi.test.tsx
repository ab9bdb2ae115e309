import { fireEvent, screen } from '@testing-library/react-native';

import { MuatUlangLaporan } from '@/components/laporan/detail/use-tunggu-foto';
import { advance } from '@/testing/clock';
import { emptyPhone } from '@/testing/phone';
import { renderPiece, renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import type { Eksekusi } from '../data';
import { VARIAN_ROW } from '../varian';
import { EditEksekusi } from './EditEksekusi';
import { IsiEksekusi } from './IsiEksekusi';

const LAPORAN = { id: 'l1', up3: 'Lawaro', ulp: 'Kota', penyulang: 'Mawar', zona: 'Z1', segmen: 'S12' };

test('a crew’s edit can’t move its report to another unit, which the server would refuse later', async () => {
  await emptyPhone();
  signIn({ role: 'HAR_ROW', up3: 'UP3 Lawaro', ulp: 'ULP Kota' });
  const laporan = { ...LAPORAN, kondisiPekerjaan: [] } as unknown as Eksekusi;
  renderScreen(<EditEksekusi varian={VARIAN_ROW} laporan={laporan} mode="edit" onClose={() => {}} />);
  fireEvent.press(screen.getByLabelText('Ubah wilayah'));
  fireEvent.press(screen.getByText('Pilih manual'));
  await advance();
  expect(screen.getByText('Kota')).toBeDisabled();
  expect(screen.getByText('Mawar')).toBeEnabled();
});

test('an approver sees which photo of a report is still on its way, and the photo once it has arrived', async () => {
  await emptyPhone();
  const fotoSesudahUrls = ['https://foto.example/sesudah.jpg'];
  const laporan = { ...LAPORAN, kondisiPekerjaan: [], fotoSebelumUrls: [], fotoSesudahUrls } as unknown as Eksekusi;
  const muatUlang = jest.fn(() => Promise.resolve());
  const isi = (fotoSebelumUrls: string[]) => (
    <MuatUlangLaporan value={muatUlang}>
      <IsiEksekusi varian={VARIAN_ROW} laporan={{ ...laporan, fotoSebelumUrls }} />
    </MuatUlangLaporan>
  );
  const { rerender } = renderPiece(isi([]));
  expect(screen.getAllByText('Foto belum sampai')).toHaveLength(1);
  expect(screen.getByLabelText('Foto Sebelum: Foto belum sampai')).toBeTruthy();

  await advance(20_000);
  const selamaMenunggu = muatUlang.mock.calls.length;
  expect(selamaMenunggu).toBeGreaterThan(1);
  rerender(isi(fotoSesudahUrls));
  await advance(120_000);
  expect(muatUlang).toHaveBeenCalledTimes(selamaMenunggu);
});

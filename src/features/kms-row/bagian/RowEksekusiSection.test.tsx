import { fireEvent, screen } from '@testing-library/react-native';

import { CachedImage } from '@/components/foto/CachedImage';
import { apiClient } from '@/shared/api/client';
import { versiFoto } from '@/shared/foto/alamat';
import { renderPiece } from '@/testing/render';

import { RowEksekusiSection } from './RowEksekusiSection';

const WAKTU = { createdAt: '2026-03-01T01:00:00Z', updatedAt: '2026-03-01T01:00:00Z' };
const laporan = (id: string, ulp: string, status = 'CLOSED') => ({
  id,
  idLaporan: id,
  status,
  tanggal: '2026-03-01',
  ulp,
  ...WAKTU,
});

test('a failed read of the day’s reports is not shown as a day without any, and a deleted one is no work', async () => {
  const jawaban = { total: 1, count: 1, limit: 200, offset: 0, laporan: [laporan('r1', 'Kota', 'deleted')] };
  const get = jest.spyOn(apiClient, 'get').mockRejectedValue(new Error('500'));
  renderPiece(<RowEksekusiSection tanggal="2026-03-01" ulp="Kota" />);
  await screen.findByText(/belum bisa dimuat/);
  expect(screen.queryByText(/^0 laporan|^Belum ada/)).toBeNull();

  get.mockResolvedValue({ status: 200, data: jawaban });
  fireEvent.press(screen.getByText('Coba lagi'));
  await screen.findByText(/^Belum ada laporan ROW/);
  screen.getByText('0 laporan');
});

test('on a day with many reports, those of the ULP are found behind all others', async () => {
  const semua = Array.from({ length: 206 }, (_, ke) => laporan(`r${ke}`, ke < 200 ? 'Timur' : 'Kota'));
  jest.spyOn(apiClient, 'get').mockImplementation((_, { params } = {}) => {
    const limit = Number(params?.limit);
    const terbaca = semua.slice(0, limit);
    const data = { total: semua.length, count: terbaca.length, limit, offset: 0, laporan: terbaca };
    return Promise.resolve({ status: 200, data });
  });
  renderPiece(<RowEksekusiSection tanggal="2026-03-01" ulp="Kota" />);
  await screen.findByText('6 laporan');
});

test('the day’s reports are found also where the server tells their day with a time behind it', async () => {
  const baris = { ...laporan('r1', 'Kota'), tanggal: '2026-03-01T00:00:00.000Z' };
  const data = { total: 1, count: 1, limit: 1, offset: 0, laporan: [baris] };
  jest.spyOn(apiClient, 'get').mockResolvedValue({ status: 200, data });
  renderPiece(<RowEksekusiSection tanggal="2026-03-01" ulp="Kota" />);
  await screen.findByText('1 laporan');
});

test('a photo that is replaced gets another address, so that the old one isn’t shown from the cache', async () => {
  const collageUrl = '/foto/a/collage.jpg';
  const data = { total: 1, count: 1, limit: 1, offset: 0, laporan: [{ ...laporan('r1', 'Kota'), collageUrl }] };
  jest.spyOn(apiClient, 'get').mockResolvedValue({ status: 200, data });
  renderPiece(<RowEksekusiSection tanggal="2026-03-01" ulp="Kota" />);
  await screen.findByText('1 laporan');
  expect(screen.UNSAFE_getByType(CachedImage).props.uri).toContain(`v=${versiFoto(collageUrl)}`);
});

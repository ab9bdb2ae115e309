import { fireEvent, screen } from '@testing-library/react-native';

import { apiClient } from '@/shared/api/client';
import { renderPiece } from '@/testing/render';

import { RowEksekusiSection } from './RowEksekusiSection';

test('a failed read of the day’s reports is not shown as a day without any, and a deleted one is no work', async () => {
  const waktu = { createdAt: '2026-03-01T01:00:00Z', updatedAt: '2026-03-01T01:00:00Z' };
  const dihapus = { id: 'r1', idLaporan: 'ROW-1', status: 'deleted', tanggal: '2026-03-01', ulp: 'Kota', ...waktu };
  const jawaban = { total: 1, count: 1, limit: 200, offset: 0, laporan: [dihapus] };
  const get = jest.spyOn(apiClient, 'get').mockRejectedValue(new Error('500'));
  renderPiece(<RowEksekusiSection tanggal="2026-03-01" ulp="Kota" />);
  await screen.findByText(/belum bisa dimuat/);
  expect(screen.queryByText(/^0 laporan|^Belum ada/)).toBeNull();

  get.mockResolvedValue({ status: 200, data: jawaban });
  fireEvent.press(screen.getByText('Coba lagi'));
  await screen.findByText(/^Belum ada laporan ROW/);
  screen.getByText('0 laporan');
});

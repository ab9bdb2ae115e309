import { fireEvent, screen } from '@testing-library/react-native';

import { apiClient } from '@/shared/api/client';
import { renderPiece } from '@/testing/render';

import { RowEksekusiSection } from './RowEksekusiSection';

test('a failed read of the day’s reports is not shown as a day without any', async () => {
  const kosong = { total: 0, count: 0, limit: 200, offset: 0, laporan: [] };
  const get = jest.spyOn(apiClient, 'get').mockRejectedValue(new Error('500'));
  renderPiece(<RowEksekusiSection tanggal="2026-03-01" ulp="Kota" />);
  await screen.findByText(/belum bisa dimuat/);
  expect(screen.queryByText(/^0 laporan|^Belum ada/)).toBeNull();

  get.mockResolvedValue({ status: 200, data: kosong });
  fireEvent.press(screen.getByText('Coba lagi'));
  await screen.findByText(/^Belum ada laporan ROW/);
  screen.getByText('0 laporan');
});

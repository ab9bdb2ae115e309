import { screen, waitFor } from '@testing-library/react-native';

import { EksekusiRowScreen } from '@/features/eksekusi/layar/EksekusiRowScreen';
import { VARIAN_ROW } from '@/features/eksekusi/varian';
import { TemuanDaftar } from '@/features/temuan/layar/TemuanDaftar';
import { apiClient } from '@/shared/api/client';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { renderPiece } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

const LISTS = [
  ['reports', <EksekusiRowScreen key="row" varian={VARIAN_ROW} />, 2],
  // Their answer needn't tell how many there are: as many as were asked for may be too few.
  ['findings', <TemuanDaftar key="temuan" gardu={false} />, 10_000],
] as const;

test.each(LISTS)('a period with more %s than the server gives isn’t passed off as whole', async (_, list, length) => {
  await emptyPhone();
  signIn({ role: 'MANAGER_UP3' });
  const rows = Array.from({ length }, (_row, index) => ({ id: String(index), idLaporan: '', status: 'CLOSED' }));
  const get = jest.spyOn(apiClient, 'get');
  function answer(given: typeof rows, total: number): void {
    const counts = { total, count: given.length, limit: 10_000, offset: 0 };
    get.mockResolvedValue({ data: { ...counts, laporan: given, temuan: given } } as never);
  }
  const kabar = /^Hanya data terbaru yang tampil dan dihitung/;
  answer(rows, 14_000);
  renderPiece(list);
  await screen.findByText(kabar);

  get.mockRejectedValue(new Error('Gangguan'));
  void testQueryClient.refetchQueries();
  await screen.findByText('Gangguan');
  screen.getByText(kabar);

  answer(rows.slice(1), length - 1);
  void testQueryClient.refetchQueries();
  await waitFor(() => expect(screen.queryByText(kabar)).toBeNull());
});

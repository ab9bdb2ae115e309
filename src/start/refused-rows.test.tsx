import { fireEvent, screen, waitFor } from '@testing-library/react-native';

import { EksekusiRowScreen } from '@/features/eksekusi/layar/EksekusiRowScreen';
import { VARIAN_ROW } from '@/features/eksekusi/varian';
import { TemuanDaftar } from '@/features/temuan/layar/TemuanDaftar';
import { apiClient } from '@/shared/api/client';
import { enqueueMutation } from '@/shared/mutation-queue/queue/enqueue';
import { markStatus } from '@/shared/mutation-queue/queue/hasil';
import { setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { renderPiece } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

const LISTS = [
  ['eksekusi_row', () => <EksekusiRowScreen varian={VARIAN_ROW} />],
  ['temuan', () => <TemuanDaftar gardu={false} />],
] as const;
const WAITING = [
  ['without a signal', false, /^Anda sedang offline — data akan muncul/],
  ['until the server has answered', true, 'Memuat dashboard'],
] as const;

test.each(LISTS.flatMap(([kind, list]) => WAITING.map((waiting) => [kind, ...waiting, list] as const)))(
  'whoever has only a refused %s on his phone isn’t told that there are 0 others, %s',
  async (kind, _, hasSignal, shown, list) => {
    await emptyPhone();
    signIn({ role: 'HAR_ROW' });
    setSinyal(hasSignal);
    const noAnswer = () => (hasSignal ? new Promise<never>(() => {}) : Promise.reject(new Error('offline')));
    jest.spyOn(apiClient, 'get').mockImplementation(noAnswer);
    const record = { id: 'a', tanggal: '2026-01-05', tanggalTemuan: '2026-01-05' };
    const change = { type: `${kind}.create`, resourceType: kind, resourceId: 'a', payload: record };
    const id = await enqueueMutation({ ...change, optimisticSnapshot: record });
    await markStatus(id, 'failed_permanent');

    renderPiece(list());
    fireEvent(screen.getByTestId('header-kaca'), 'layout', { nativeEvent: { layout: { height: 120 } } });
    fireEvent.press(screen.getByRole('tab', { name: 'Rekap Data' }));
    await screen.findByText('Ditolak server');
    fireEvent.press(screen.getByRole('tab', { name: 'Dashboard' }));
    await waitFor(() => expect(screen.queryByText(shown) ?? screen.queryByLabelText(shown)).toBeTruthy());
  },
);

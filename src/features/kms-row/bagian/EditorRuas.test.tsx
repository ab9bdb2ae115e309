import { act, fireEvent, screen } from '@testing-library/react-native';

import { apiClient } from '@/shared/api/client';
import { createForm } from '@/shared/form/form';
import { useNetStore } from '@/shared/network/net';
import { advance, stopClock } from '@/testing/clock';
import { testQueryClient } from '@/testing/query-client';
import { renderPiece } from '@/testing/render';

import { isianBaru, type IsianKms } from '../form/isian';
import { ruasKosong } from '../ruas';
import { EditorRuas } from './EditorRuas';

afterEach(() => jest.useRealTimers());

test('a report that was just sent doesn’t warn of itself', async () => {
  stopClock();
  useNetStore.setState({ isConnected: true });
  const pesan = 'Segmen ini sudah dilaporkan';
  const peringatan: object[] = [];
  const post = jest.spyOn(apiClient, 'post').mockResolvedValue({ status: 200, data: { peringatan } });
  const ruas = [{ key: 'r1', penyulang: 'P1', zona: 'Z1', segmen: 'S1' }];
  const isian: IsianKms = { ...isianBaru('2026-03-01'), ulp: 'Kota', ruas };
  const form = createForm({ kind: 'new' }, isian, 'filling');
  renderPiece(<EditorRuas form={form} recent={[]} />);
  await advance(700);
  expect(post).toHaveBeenCalledTimes(1);

  act(() => form.setState({ status: 'done' }));
  peringatan.push({ indeks: 0, pesan });
  // As after each accepted change of a KMS report.
  await testQueryClient.invalidateQueries({ queryKey: ['kms-row'] });
  await advance(700);
  expect(screen.queryByText(pesan)).toBeNull();
});

test('the last report’s segment doesn’t stay unnoticed beside the one that is picked instead', async () => {
  stopClock();
  const daerah = { up3: 'U', ulp: 'Kota', penyulang: 'P1', zona: 'Z1' };
  const recent = ['S1', 'S2'].map((segmen) => ({ ...daerah, segmen, savedAt: 1 }));
  const isian: IsianKms = { ...isianBaru('2026-03-01'), ulp: 'Kota', ruas: [ruasKosong(recent[0])] };
  const form = createForm({ kind: 'new' }, isian, 'filling');
  renderPiece(<EditorRuas form={form} recent={recent} />);
  await advance(700);
  fireEvent.press(screen.getByText('S2'));
  fireEvent.press(screen.getByText('Ya, hanya itu'));
  expect(form.read().ruas).toMatchObject([{ segmen: 'S2' }]);
});

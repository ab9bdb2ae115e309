/*
 * Renders the create form for a ROW report that answers a finding, with both finding requests
 * mocked, and waits for the notice that names an earlier reporter.
 */
import { screen } from '@testing-library/react-native';

import { temuanApi } from '@/features/temuan/api';
import { bacaRantai, bacaTemuan } from '@/features/temuan/rekaman';
import { advanceUntil } from '@/testing/clock';
import { setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { VARIAN_ROW } from '../varian';
import { CreateEksekusiRowScreen } from './CreateEksekusiRowScreen';

test('the form that answers a finding names who has reported it since the phone has read that', async () => {
  await emptyPhone();
  signIn({ role: 'HAR_ROW' });
  setSinyal(true);
  const laporan = { id: 'l1', status: 'PENDING', createdByName: 'Joko Susilo', tanggal: '2026-01-05' };
  // Raw rows go through the feature's own readers, so the mocks resolve to what the screen would
  // get from the real calls. The report sits in the chain's row list alone; p0 and jtmr are empty.
  jest.spyOn(temuanApi, 'get').mockResolvedValue(bacaTemuan({ id: 't1', status: 'DELEGASI' }));
  jest.spyOn(temuanApi, 'getLaporanChain').mockResolvedValue(bacaRantai({ row: [laporan], p0: [], jtmr: [] }));
  renderScreen(<CreateEksekusiRowScreen varian={VARIAN_ROW} opening={{ kind: 'new' }} temuanId="t1" />);
  await advanceUntil(() => screen.queryByText('Sudah dilaporkan oleh Joko Susilo, 5 Jan 2026'));
});

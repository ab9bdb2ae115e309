import { screen } from '@testing-library/react-native';

import { advance, stopClock } from '@/testing/clock';
import { emptyPhone } from '@/testing/phone';
import { renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { pengajuanApi } from '../api';
import { ModulPengajuanGardu } from './PengajuanDaftarScreen';

test('the requests are counted only once the server has told them', async () => {
  await emptyPhone();
  stopClock();
  signIn({ role: 'TL_ULP' });
  let jawab!: (jawaban: Awaited<ReturnType<typeof pengajuanApi.list>>) => void;
  jest.spyOn(pengajuanApi, 'list').mockReturnValue(new Promise((resolve) => (jawab = resolve)));
  renderScreen(<ModulPengajuanGardu mode="create" />);
  await advance();
  expect(screen.queryByText(/\d+ pengajuan/)).toBeNull();
  jawab({ total: 0, request: [] });
  await advance();
  expect(screen.getByText('0 pengajuan · Semua Periode')).toBeTruthy();
});

import { screen } from '@testing-library/react-native';

import { getDb } from '@/shared/db/sqlite';
import { listKind, writeCache } from '@/shared/offline/write-cache';
import { setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { TemuanDetail } from './TemuanDetail';

test('without a signal a finding that was never opened shows its row, but not what rests on its work orders', async () => {
  await emptyPhone();
  signIn({ role: 'TL_ULP' });
  const data = { id: 't1', idLaporan: 'TMN-1', status: 'OPEN', deskripsi: 'Dahan menempel', klasifikasi: 'VEGETASI' };
  await writeCache(getDb(), 'u1', [{ kind: listKind('temuan'), resourceId: 't1', data }], Date.now());
  setSinyal(false);
  renderScreen(<TemuanDetail id="t1" />);
  expect(await screen.findByText('Dahan menempel')).toBeTruthy();
  expect(screen.queryByText('Buat Work Order')).toBeNull();
});

import { act, screen } from '@testing-library/react-native';

import { KIND_CACHE_KOTAK_TUGAS } from '@/features/work-order/data/kunci';
import { apiClient } from '@/shared/api/client';
import { getDb } from '@/shared/db/sqlite';
import { listKind, writeCache } from '@/shared/offline/write-cache';
import { advanceUntil } from '@/testing/clock';
import { setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { PemeliharaanGarduCreate } from './PemeliharaanGarduCreate';

const WO = { id: 'w1', kode: 'WO-7', asetGarduId: 'g1' };
const TUGAS = { ...WO, sumber: 'WO', jenis: 'pemeliharaan_gardu', statusAsli: 'DELEGASI' };
const DETAIL = {
  ...WO,
  modul: 'pemeliharaan_gardu',
  status: 'DELEGASI',
  pekerjaan: [{ item: 'Ganti FCO' }],
};

test('the jobs of a work order that the phone knew only from the task box come with the signal', async () => {
  await emptyPhone();
  signIn({ id: 'u1', role: 'HAR_KONSTRUKSI' });
  setSinyal(false);
  const salinan = { kind: listKind(KIND_CACHE_KOTAK_TUGAS), resourceId: 'WO:w1', data: TUGAS };
  await writeCache(getDb(), 'u1', [salinan], Date.now());
  const mulai = { asetGarduId: 'g1', workOrderId: 'w1' };
  renderScreen(<PemeliharaanGarduCreate opening={{ kind: 'new' }} mulai={mulai} />);
  await advanceUntil(() => screen.queryByText('Dari Work Order WO-7'));
  expect(screen.getByText('Belum ada item pekerjaan')).toBeTruthy();

  jest.spyOn(apiClient, 'get').mockResolvedValue({ status: 200, data: DETAIL });
  act(() => setSinyal(true));
  await advanceUntil(() => screen.queryByText('Ganti FCO'));
});

import { screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import type { Role } from '@/shared/auth/roles';
import { apiClient } from '@/shared/api/client';
import { advanceUntil } from '@/testing/clock';
import { emptyPhone } from '@/testing/phone';
import { renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { useAntreanInspeksi } from './use-antrean';

const jalur = { id: 'Anggrek|Zona 1|Segmen 1', penyulang: 'Anggrek', zona: 'Zona 1', segmen: 'Segmen 1', ulp: 'Kota' };
const gardu = [{ id: 'g1', kodeGardu: 'LWK0001' }];

/** By the end of its path, what each source answers. Without an answer it fails. */
let jawaban: Record<string, unknown>;
const get = jest.spyOn(apiClient, 'get').mockImplementation((path) => {
  const nama = Object.keys(jawaban).find((satu) => path.endsWith(satu));
  return nama ? Promise.resolve({ status: 200, data: jawaban[nama] }) : Promise.reject(new Error(path));
});

function Antrean() {
  const { items, terjawab } = useAntreanInspeksi('2026-01-05');
  return <Text>{[terjawab ? 'lengkap' : 'belum', ...items.map(({ kunci }) => kunci)].join(' ')}</Text>;
}
const tampil = async (role: Role, teks: string) => {
  signIn({ id: 'u1', role });
  renderScreen(<Antrean />);
  await advanceUntil(() => screen.queryByText(teks));
};

beforeEach(async () => {
  await emptyPhone();
  get.mockClear();
  jawaban = { lines: { lines: [jalur] }, 'gardu-jatuh-tempo': { gardu }, 'gardu-perlu-ukur': { gardu } };
});

test('no segment is called never patrolled before the patrols are known, and the rest shows meanwhile', async () => {
  await tampil('INSPEKSI', 'belum gardu:g1 ukur:g1');
  screen.unmount();
  jawaban.cakupan = { segmen: [] };
  await tampil('INSPEKSI', `lengkap segmen:${jalur.id} gardu:g1 ukur:g1`);
});

test('who may not see patrols isn’t told of any, and their queue is complete without', async () => {
  await tampil('PEGAWAI', 'lengkap gardu:g1');
  expect(get.mock.calls.filter(([path]) => path.endsWith('cakupan'))).toEqual([]);
});

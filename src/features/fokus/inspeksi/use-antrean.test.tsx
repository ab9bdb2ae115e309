import { screen } from '@testing-library/react-native';
import { router } from 'expo-router';
import { act } from 'react';
import { Text } from 'react-native';

import { apiClient } from '@/shared/api/client';
import { QK_FOKUS } from '@/shared/api/kunci-kueri';
import type { Role } from '@/shared/auth/roles';
import { getDb } from '@/shared/db/sqlite';
import { emitRecordChanged } from '@/shared/mutation-queue/acara';
import { MINUTE_MS } from '@/shared/util/durasi';
import { advance, advanceUntil } from '@/testing/clock';
import { queueMutation } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { catatPekerjaanDiGardu } from '../data/catat-di-gardu';
import { FokusInspeksi } from './FokusInspeksi';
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

test('who may neither patrol nor inspect isn’t offered it, and reads that instead of “all is in time”', async () => {
  await tampil('PEGAWAI', 'lengkap');
  expect(get.mock.calls.filter(([path]) => path.endsWith('cakupan'))).toEqual([]);
  screen.unmount();
  renderScreen(<FokusInspeksi />);
  await advanceUntil(() => screen.queryByText('Peran Anda tidak mendapat tugas inspeksi.'));
});

test('a substation that was inspected and measured here is no longer due, also when the list can’t be read again', async () => {
  jawaban.cakupan = { segmen: [] };
  const catat = (id: string, type: string, isi: object) =>
    queueMutation('u1', {
      id,
      resource_id: id,
      type,
      resource_type: type.replace(/\..*/, ''),
      status: 'pending',
      payload: JSON.stringify({ laporan: { kodeGardu: 'lwk0001 ', ...isi } }),
    });
  await catat('a', 'inspeksi_gardu.simpan', { tanggalInspeksi: '2026-01-05' });
  await catat('b', 'pengukuran_gardu.create', { tanggal: '2026-01-05', data: { waktu: 'Siang' } });
  await tampil('INSPEKSI', `lengkap segmen:${jalur.id} ukur:g1`);
  await catat('c', 'pengukuran_gardu.create', { tanggal: '2026-01-05', data: { waktu: 'Malam' } });
  emitRecordChanged({ resourceType: 'pengukuran_gardu', resourceId: 'c', where: 'outbox' });
  await advanceUntil(() => screen.queryByText(`lengkap segmen:${jalur.id}`));

  await getDb().run("UPDATE mutation_queue SET status = 'sync_scheduled', updated_at = ?", [Date.now()]);
  await catatPekerjaanDiGardu('inspeksi_gardu', 'a', testQueryClient);
  for (const id of ['b', 'c']) await catatPekerjaanDiGardu('pengukuran_gardu', id, testQueryClient);
  // The server's lists may lack for some time what it has accepted, and the signal may go before that is over.
  await act(() => testQueryClient.refetchQueries({ queryKey: QK_FOKUS }));
  screen.unmount();
  await getDb().run('DELETE FROM mutation_queue');
  testQueryClient.clear();
  jawaban = { lines: jawaban.lines, cakupan: jawaban.cakupan };
  await tampil('INSPEKSI', `lengkap segmen:${jalur.id}`);
});

test('a substation is due again as soon as the list is read after a colleague has cancelled its inspection', async () => {
  jawaban.cakupan = { segmen: [] };
  await queueMutation('u1', {
    id: 'a',
    resource_id: 'a',
    type: 'inspeksi_gardu.simpan',
    resource_type: 'inspeksi_gardu',
    status: 'sync_scheduled',
    updated_at: Date.now() - MINUTE_MS,
    payload: JSON.stringify({ laporan: { kodeGardu: 'LWK0001', tanggalInspeksi: '2026-01-05' } }),
  });
  await tampil('INSPEKSI', `lengkap segmen:${jalur.id} gardu:g1 ukur:g1`);
});

test('a covered queue stays as it is while somebody reports, and is up to date when they come back', async () => {
  signIn({ id: 'u1', role: 'INSPEKSI' });
  jawaban.cakupan = { segmen: [] };
  renderScreen(<Antrean />, { routes: { notifikasi: () => null } });
  const tampak = (teks: string) => screen.queryByText(`lengkap ${teks}`, { includeHiddenElements: true });
  const semua = `segmen:${jalur.id} gardu:g1 ukur:g1`;
  await advanceUntil(() => tampak(semua));

  act(() => router.push('/notifikasi'));
  await queueMutation('u1', {
    id: 'a',
    resource_id: 'a',
    type: 'inspeksi_gardu.simpan',
    resource_type: 'inspeksi_gardu',
    status: 'pending',
    payload: JSON.stringify({ laporan: { kodeGardu: 'LWK0001', tanggalInspeksi: '2026-01-05' } }),
  });
  emitRecordChanged({ resourceType: 'inspeksi_gardu', resourceId: 'a', where: 'outbox' });
  await advanceUntil(() => testQueryClient.getQueryData<unknown[]>(['fokus-hp', 'di-gardu', 'u1'])?.length === 1);
  await advance();
  expect(tampak(semua)).not.toBeNull();
  act(() => router.back());
  expect(tampak(`segmen:${jalur.id} ukur:g1`)).not.toBeNull();
});

test('in an offline session, the queue isn’t loading for as long as the line keeps it waiting', async () => {
  get.mockReturnValue(new Promise(() => {}));
  signIn({ id: 'u1', role: 'INSPEKSI' }, { sesiServer: false });
  function Keadaan() {
    return <Text>{useAntreanInspeksi('2026-01-05').memuat ? 'memuat' : 'diam'}</Text>;
  }
  renderScreen(<Keadaan />);
  await advanceUntil(() => screen.queryByText('diam'));
});

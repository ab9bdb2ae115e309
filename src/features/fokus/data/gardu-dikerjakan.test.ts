import { keyValueStore } from '@/platform/key-value';
import { getDb } from '@/shared/db/sqlite';
import { queueMutation } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { signIn } from '@/testing/sign-in';

import { catatPekerjaanDiGardu } from './catat-di-gardu';
import { PERLU_UKUR } from './gardu';
import { bacaDiterimaDiGardu, bacaPekerjaanDiGardu } from './gardu-dikerjakan';
import { kunciSalinan } from './use-sumber-tersimpan';

test('a measurement that was taken for one of the day counts as the night’s once its officer has corrected that', async () => {
  await emptyPhone();
  signIn({ id: 'u1', role: 'INSPEKSI' });
  const antrekan = (aksi: string, isi: object) =>
    queueMutation('u1', {
      type: `pengukuran_gardu.${aksi}`,
      resource_type: 'pengukuran_gardu',
      resource_id: 'laporan',
      payload: JSON.stringify(isi),
    });
  await antrekan('create', { laporan: { kodeGardu: 'a1', tanggal: '2026-03-05', data: { waktu: 'Siang' } } });
  await antrekan('edit', { changes: { tanggal: '2026-03-04', data: { waktu: 'Malam' } } });
  const malam = [{ kodeGardu: 'A1', jenis: 'Malam', tanggal: '2026-03-04' }];
  expect(await bacaPekerjaanDiGardu('u1')).toEqual(malam);

  await getDb().run("UPDATE mutation_queue SET status = 'sync_scheduled'");
  expect(await bacaDiterimaDiGardu('pengukuran_gardu')).toEqual(malam);
});

test('of many measurements that were accepted together the first one’s turn changes the kept list, once for all', async () => {
  await emptyPhone();
  signIn({ id: 'u1', role: 'INSPEKSI' });
  const kunci = kunciSalinan(PERLU_UKUR.nama, 'u1');
  await keyValueStore.set(
    kunci,
    JSON.stringify({ gardu: ['A1', 'A2', 'A3'].map((kodeGardu) => ({ id: kodeGardu, kodeGardu })) }),
  );
  const terima = (resource_id: string, isi: object, aksi = 'create') =>
    queueMutation('u1', {
      type: `pengukuran_gardu.${aksi}`,
      resource_type: 'pengukuran_gardu',
      resource_id,
      status: 'sync_scheduled',
      payload: JSON.stringify(isi),
    });
  const siang = async () => {
    const { gardu } = JSON.parse((await keyValueStore.get(kunci))!) as { gardu: { siangTerakhir: string | null }[] };
    return gardu.map(({ siangTerakhir }) => siangTerakhir);
  };
  const ditulis = jest.spyOn(keyValueStore, 'set');

  for (const kodeGardu of ['A1', 'A2']) await terima(kodeGardu, { laporan: { kodeGardu, tanggal: '2026-03-05' } });
  for (const id of ['A1', 'A2']) await catatPekerjaanDiGardu('pengukuran_gardu', id, testQueryClient);
  expect([await siang(), ditulis.mock.calls.length]).toEqual([['2026-03-05', '2026-03-05', null], 1]);

  await terima('A2', { changes: { tanggal: '2026-03-06' } }, 'edit');
  await catatPekerjaanDiGardu('pengukuran_gardu', 'A2', testQueryClient);
  expect([await siang(), ditulis.mock.calls.length]).toEqual([['2026-03-05', '2026-03-06', null], 2]);
  ditulis.mockRestore();
});

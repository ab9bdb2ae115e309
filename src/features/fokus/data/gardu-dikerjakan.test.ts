import { getDb } from '@/shared/db/sqlite';
import { queueMutation } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';

import { bacaDiterimaDiGardu, bacaPekerjaanDiGardu } from './gardu-dikerjakan';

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

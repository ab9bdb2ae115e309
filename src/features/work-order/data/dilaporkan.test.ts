import { bacaDiterimaDiGardu } from '@/features/fokus/data/gardu-dikerjakan';
import { getDb } from '@/shared/db/sqlite';
import { simpanSalinan } from '@/shared/offline/offline-cache';
import { queueMutation } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';

import { normalisasiItemTugas } from '../tugas/item';
import { denganYangDiterima } from './dilaporkan';
import { bacaDitarik } from './ditarik';

test('after weeks without a signal, the last of hundreds of changes still tells what has become of its task', async () => {
  await emptyPhone();
  signIn({ role: 'HAR_ROW' });
  for (let ke = 0; ke < 200; ke++) {
    await queueMutation('u1', { type: 'eksekusi_row.edit', resource_type: 'eksekusi_row', resource_id: `lama-${ke}` });
    await queueMutation('u1', { type: 'pengukuran_gardu.edit', resource_type: 'pengukuran_gardu' });
  }
  await simpanSalinan('eksekusi_row', 'laporan', { id: 'laporan', temuanId: 'temuan' });
  await queueMutation('u1', {
    type: 'eksekusi_row.workflow_transition',
    resource_type: 'eksekusi_row',
    resource_id: 'laporan',
    payload: JSON.stringify({ action: 'withdraw', targetStatus: 'DRAFT' }),
    created_at: 1,
  });
  await queueMutation('u1', {
    type: 'pengukuran_gardu.create',
    resource_type: 'pengukuran_gardu',
    payload: JSON.stringify({ laporan: { kodeGardu: 'A1', tanggal: '2026-03-05' } }),
    created_at: 1,
  });
  expect(await bacaDitarik('u1')).toMatchObject([{ id: 'laporan', kabar: 'DITARIK', temuanId: 'temuan' }]);

  await getDb().run("UPDATE mutation_queue SET status = 'sync_scheduled', updated_at = created_at");
  const tugas = normalisasiItemTugas({ sumber: 'TEMUAN', id: 'temuan', statusAsli: 'PENDING' })!;
  expect(await denganYangDiterima([tugas], 1)).toMatchObject([{ statusTampil: 'DIKERJAKAN' }]);
  expect(await bacaDiterimaDiGardu('pengukuran_gardu')).toMatchObject([{ kodeGardu: 'A1' }]);
});

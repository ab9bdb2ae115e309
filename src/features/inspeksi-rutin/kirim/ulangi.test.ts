import { ulangiMutasi } from '@/features/sync-status/perbaikan/antrean';
import { resetDbConnection } from '@/shared/db/sqlite';
import { ikutiPenghapusan } from '@/shared/mutation-queue/catatan-fitur';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { queueMutation } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';

import { catatanInspeksi } from './hapus-manual';

let berhenti: () => void;
beforeEach(async () => {
  await emptyPhone();
  signIn('u1');
  berhenti = ikutiPenghapusan(catatanInspeksi);
});
afterEach(() => {
  berhenti();
  signIn(null);
});
afterAll(resetDbConnection);

test.each([
  ['start', ['mulai', 'hasil', 'koreksi', 'selesai']],
  ['continuation', ['lanjut', 'hasil', 'koreksi', 'selesai']],
  ['correction of a result', ['koreksi']],
])('the retry of a patrol’s finish sends the session whole while its %s is given up', async (_, gagal) => {
  const sesi = { resource_type: 'inspeksi_rutin', resource_id: 's1' };
  const hasil = { resource_type: 'inspeksi_rutin_hasil', resource_id: 'h1' };
  const ROWS = {
    mulai: { ...sesi, type: 'inspeksi_rutin.mulai' },
    lanjut: { ...sesi, type: 'inspeksi_rutin.lanjut' },
    hasil: { ...hasil, type: 'inspeksi_rutin.hasil', payload: '{"inspeksiId":"s1"}' },
    koreksi: { ...hasil, type: 'inspeksi_rutin.hasil_koreksi', payload: '{"hasilId":"h1"}' },
    selesai: { ...sesi, type: 'inspeksi_rutin.selesai' },
    lain: { ...sesi, resource_id: 's2', type: 'inspeksi_rutin.selesai' },
  };
  for (const [urutan, [id, row]] of Object.entries(ROWS).entries()) {
    const status = gagal.includes(id) || id === 'lain' ? 'dropped' : 'sync_scheduled';
    await queueMutation('u1', { id, ...row, status, created_at: urutan });
  }
  await ulangiMutasi(gagal.at(-1)!);
  expect((await getMutations({ status: 'pending' })).map(({ id }) => id)).toEqual(gagal);
});

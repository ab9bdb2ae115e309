import { cacheDetail } from '@/shared/offline/offline-cache';
import { DAY_MS } from '@/shared/util/durasi';
import { queueMutation, queuePhoto } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';

import { getPendingFotoForLaporan } from './hitung';

const MILIK = '/foto/milik.jpg';
const REKAN = '/foto/rekan.jpg';

test.each<[string, string[], string[] | undefined, boolean]>([
  ['in a report that names it', [MILIK], undefined, true],
  ['whose place a colleague has taken since', [REKAN], undefined, false],
  ['that an edit which still waits has taken out', [MILIK], [], false],
  ['that such an edit still names', [REKAN], [MILIK], true],
])('without a signal, the phone shows a delivered photo %s', async (_, diLaporan, diEdit, tampil) => {
  await emptyPhone();
  signIn('u1');
  const laporan = { id: 'r1', fotoSebelumUrls: diLaporan };
  await cacheDetail('eksekusi_row', 'r1', laporan);
  await queuePhoto('u1', {
    resource: 'laporan_eksekusi_row',
    resource_client_id: 'r1',
    foto_group: 'sebelum',
    server_url: MILIK,
    status: 'success',
    // Delivered a day ago.
    retain_until: Date.now() + 2 * DAY_MS,
  });
  const snapshot = diEdit && JSON.stringify({ fotoSebelumUrls: diEdit });
  await queueMutation('u1', { type: 'eksekusi_row.edit', resource_id: 'r1', optimistic_snapshot: snapshot ?? null });
  const foto = await getPendingFotoForLaporan('laporan_eksekusi_row', 'r1', { includeRetained: true });
  expect(foto).toHaveLength(tampil ? 1 : 0);
});

import { formDraft } from '@/shared/form/draft';
import { bacaSalinan, cacheDetail } from '@/shared/offline/offline-cache';
import { objekAtauKosong } from '@/shared/util/nilai';
import { setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';
import { until } from '@/testing/until';

import { bacaKotakTugas } from './kotak-tugas';
import { bacaYangPergi } from './yang-pergi';

const standIn = withStandIn({ data: 'demo', jumlahLaporan: 10, jumlahGardu: 60, jumlahWorkOrder: 5 });

test.each([
  [
    'order was cancelled',
    'indra',
    'pemeliharaan-gardu',
    'work_order',
    { status: 'CANCELLED', alasanBatal: 'Salah gardu' },
  ],
  ['finding a colleague has mended', 'joko', 'eksekusi-row', 'temuan', { status: 'CLOSED' }],
] as const)('the phone knows for a draft whose %s, also without a signal', async (_, username, modul, kind, akhir) => {
  await emptyPhone();
  const { id: userId, role } = standIn.signIn(username);
  setSinyal(true);
  const bacaKotak = () => bacaKotakTugas(userId, role, false);
  const { temuan, workOrder } = standIn.server.state;
  const semua: ReadonlyMap<string, object> = kind === 'temuan' ? temuan : workOrder;
  const { id } = (await bacaKotak()).rows.find((tugas) => semua.has(tugas.id) && tugas.statusAsli === 'DELEGASI')!;
  await formDraft.save(modul, userId, {
    title: 'Draf',
    data: kind === 'temuan' ? { temuanId: id } : { workOrder: { id } },
  });
  await cacheDetail(kind, id, { ...semua.get(id) });
  Object.assign(semua.get(id)!, akhir);
  await bacaKotak();
  const salinan = async () => objekAtauKosong((await bacaSalinan(kind, id))?.data);
  await until(async () => (await salinan()).status === akhir.status);
  // Later reads of the box leave it there, and ask no more.
  const diminta = () => standIn.asked().filter((path) => path.endsWith(id)).length;
  await bacaKotak();
  expect([await salinan(), diminta()]).toEqual([expect.objectContaining(akhir), 1]);
});

test('a draft whose finding was deleted doesn’t ask the server for it with each read of the box', async () => {
  await emptyPhone();
  const { id: userId } = standIn.signIn('joko');
  setSinyal(true);
  const temuanId = '6f1f7a52-0d0c-4d0e-9d55-3f2f4f3a1b77';
  for (let bacaan = 0; bacaan < 2; bacaan++) await bacaYangPergi(userId, [{ temuanId }], []);
  expect(standIn.asked().filter((path) => path.endsWith(temuanId))).toHaveLength(1);
});

import { withStandIn } from '@/testing/stand-in';

import { ambilTugasSaya } from './api';
import { kerjakanDulu } from './aturan/tugas';

const standIn = withStandIn({ data: 'demo', jumlahLaporan: 0, jumlahGardu: 60, jumlahWorkOrder: 5 });

test('a new, late order is among the first tasks to do, however many were finished before it', async () => {
  const { role } = standIn.signIn('indra');
  const { workOrder } = standIn.server.state;
  const contoh = [...workOrder.values()].find(({ peranPenerima }) => peranPenerima === role)!;
  workOrder.clear();
  for (let ke = 0; ke < 217; ke++) workOrder.set(`selesai-${ke}`, { ...contoh, id: `selesai-${ke}`, status: 'CLOSED' });
  workOrder.set('baru', { ...contoh, id: 'baru', status: 'DELEGASI', tenggat: '2020-01-01' });
  const { rows, ringkasan } = await ambilTugasSaya();
  expect(kerjakanDulu(rows)[0]?.id).toBe('baru');
  // The finished ones are counted all the same.
  expect(ringkasan?.statusTampil.SELESAI).toBeGreaterThanOrEqual(217);
});

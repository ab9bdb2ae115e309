import type { Perintah } from '@/testing/laporan-phone';
import { preparePhone, type PhoneProcess } from '@/testing/phone-process';
import { openSession } from '@/testing/stand-in';

import { startServer } from '../../../server';

let newPhone: () => PhoneProcess;
beforeAll(() => {
  newPhone = preparePhone(require.resolve('@/testing/laporan-phone'));
});

test.concurrent.each([
  ['while its photos are stored', 'INSERT INTO foto_upload_queue', ['Segmen Balai']],
  ['just before the commit', 'INSERT INTO mutation_queue', ['Segmen Balai']],
  ['after the commit, while its draft is still there', 'tersimpan', []],
])('a report arrives once and whole, although the app is killed %s', async (_, matiSaat, drafSesudahnya) => {
  const server = await startServer();
  const phone = newPhone();
  const { secrets } = openSession(server, 'joko');
  const jalankan = (perintah: Perintah) =>
    phone.run({ secrets, env: { EXPO_PUBLIC_API_URL: server.url, PERINTAH: JSON.stringify(perintah) } });

  await jalankan({ drafBaru: true, matiSaat });
  const diterimaSebelumnya = server.ledger.applied.length;
  const draf = await jalankan({});
  phone.wipe();
  await server.close();

  expect([diterimaSebelumnya, draf]).toEqual([0, drafSesudahnya]);
  expect([...server.state.laporan['eksekusi-row'].values()]).toMatchObject([{ status: 'PENDING' }]);
  expect(server.ledger.photos.map(({ group }) => group).sort()).toEqual(['collage', 'sebelum', 'sesudah']);
});

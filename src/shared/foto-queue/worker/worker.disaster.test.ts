import type { Perintah } from '@/testing/foto-phone';
import { preparePhone, type PhoneProcess } from '@/testing/phone-process';
import { openSession } from '@/testing/stand-in';

import { startServer, type StandIn } from '../../../../server';

const FOTO = 7;

let newPhone: () => PhoneProcess;
beforeAll(() => {
  newPhone = preparePhone(require.resolve('@/testing/foto-phone'));
});

/** Returns the hashes of the photos that the officer was told are saved. */
function jalankan(phone: PhoneProcess, server: StandIn, perintah: Omit<Perintah, 'userId'>): Promise<string[]> {
  const { user, secrets } = openSession(server, 'fajar');
  const userId = user.id;
  return phone.run({
    secrets,
    env: { EXPO_PUBLIC_API_URL: server.url, PERINTAH: JSON.stringify({ ...perintah, userId } satisfies Perintah) },
  });
}

test.concurrent.each([
  ['before its row is stored', 'INSERT INTO foto_upload_queue'],
  ['when it is taken for delivery', "SET status = 'in_progress'"],
  ['before it is sent', 'dikirim'],
  ['before the answer comes', 'dijawab'],
  ['before the answer is noted', 'server_url = ?'],
])('a saved photo arrives once, although the app is killed %s', async (_, matiSaat) => {
  const server = await startServer();
  server.state.berfoto.temuan.set('t1', { id: 't1', createdBy: openSession(server, 'fajar').user.id });
  const phone = newPhone();
  const disimpan = await jalankan(phone, server, { foto: FOTO, matiSaat });
  expect(server.ledger.photos.length).toBeLessThan(FOTO);

  await jalankan(phone, server, { foto: 0 });
  phone.wipe();
  await server.close();
  expect(disimpan.length).toBeGreaterThan(1);
  expect(server.ledger.photos.map(({ hash }) => hash).sort()).toEqual(disimpan.sort());
});

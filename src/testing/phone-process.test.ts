import type { Perintah } from './foto-phone';
import { TestServer } from './http-server';
import { preparePhone } from './phone-process';

test('the server knows a phone again after a restart, and tells it from another one', async () => {
  const server = new TestServer();
  server.replyJson(200, { url: '/foto/a.jpg' });
  await server.open();
  const newPhone = preparePhone(require.resolve('./foto-phone'));
  const [one, other] = [newPhone(), newPhone()];
  const command: Perintah = { userId: 'u1', foto: 1 };
  const env = { EXPO_PUBLIC_API_URL: server.url, PERINTAH: JSON.stringify(command) };
  for (const phone of [one, one, other]) await phone.run({ secrets: {}, env });
  for (const phone of [one, other]) phone.wipe();
  await server.close();

  const [first, again, another] = server.received.map(({ headers }) => headers['x-device-id']);
  expect([again === first, another === first]).toEqual([true, false]);
});

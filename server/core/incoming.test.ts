import { startServer, type StandIn } from '../index';
import { createClient, signIn } from '../testing/client';

let server: StandIn;
beforeAll(async () => {
  server = await startServer({ data: 'demo' });
  await signIn(server, 'adi');
});
afterAll(() => server.close());

// A release of the app opens no other addresses.
test.each([
  'POST /api/powersync/token',
  'GET /api/laporan-eksekusi-row?limit=1',
  'GET /api/galeri-foto?limit=1',
  'GET /api/offline-map/active',
  'GET /api/app/version-check?channel=production&platform=android&installed=1.0.0',
])('through a tunnel that speaks https, %s names https addresses', async (signature) => {
  const [token] = server.state.sessions.keys();
  const tunnel: typeof fetch = (address, { headers, ...request } = {}) =>
    fetch(address, { ...request, headers: { ...(headers as object), 'X-Forwarded-Proto': 'https' } });
  const { body } = await createClient(server, token, tunnel)(signature);
  expect(JSON.stringify(body)).toContain(server.url.replace('http', 'https'));
  expect(JSON.stringify(body)).not.toContain(server.url);
});

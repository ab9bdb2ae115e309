import { writeFileSync } from 'node:fs';

import type { Files } from '../../src/platform/files/types';
import type { createHttpClient } from '../../src/shared/api/http';
import type * as Auth from '../../src/shared/auth/store';
import type * as DraftList from '../../src/shared/form/draft-list';
import { until } from '../../src/testing/until';
import { SERVER } from './native/network';
import { moduleFiles } from './support/bundle';
import { openAssets, startReport, untilHome } from './support/home';
import { journey } from './support/journey';
import { accountNamed, enterApp, LOGIN, saveRowWithPhotos, signOut, walkPatrol } from './support/steps';

journey('every file of ours loads, with all the libraries that it imports', async ({ open }) => {
  const app = open();
  await app.see(LOGIN);
  const ours = moduleFiles.filter((file) => file.startsWith('src/'));
  expect(ours).toContain('src/platform/map/index.tsx');
  for (const file of ours) app.load(file);
});

journey('a manager signs in, gets the register, signs out and gets in again without a signal', async (phone) => {
  const { server, device, open } = phone;
  const officer = accountNamed(server, 'dewi');
  let app = open();
  await enterApp(app, officer);
  await app.until('the password to be kept', () => device.secrets.has('key_v1-dorirur.auth.offline.multi'));

  device.hasSignal = false;
  app = open();
  await openAssets(app, 'Aset Gardu');
  await app.see('Total Gardu');
  await app.see(String([...server.state.gardu.values()].filter(({ ulp }) => ulp?.includes('Lawaro Kota')).length));

  app = open();
  await signOut(app);
  await enterApp(app, officer);
});

journey('a link from another app opens a known screen, and any other only starts the app', async (phone) => {
  const { server, device, open } = phone;
  const manager = accountNamed(server, 'dewi');
  await enterApp(open(), manager);
  device.link = 'dorirur://sync-status';
  await open().see('Status Sinkron');
  device.link = 'dorirur://settings';
  await untilHome(open(), manager);
});

journey('a KMS report goes from its form to the server', async ({ server, open }) => {
  const app = open();
  await enterApp(app, accountNamed(server, 'eko'));
  await startReport(app, 'KMS ROW');
  for (const [row, option] of Object.entries({ Penyulang: 'Anggrek', Zona: 'Zona 1', Segmen: 'Sekolah Kenari' })) {
    await app.press(`${row} *`);
    await app.press(option);
  }
  await app.type('Rencana', '1,5');
  await app.press('Kirim Rencana');
  await app.see('Laporan KMS berhasil dibuat');

  await app.until('the report and its submission', () => server.ledger.applied.length === 2);
  expect(server.ledger.applied.map(({ type }) => type)).toEqual(['kms_row.create', 'kms_row.workflow_transition']);
  expect(server.state.laporan['kms-row'].get(server.ledger.applied[0]!.resourceId)).toMatchObject({ rencanaKms: 1.5 });
});

journey('a half-filled form and the queue outlast a window that Android has renewed', async (phone) => {
  const { server, device, open } = phone;
  const officer = accountNamed(server, 'eko');
  const app = open();
  await enterApp(app, officer);
  await startReport(app, 'KMS ROW');
  await app.type('Rencana', '1,5');
  await app.renewWindow();
  await untilHome(app, officer);
  const { countGlobalDrafts } = app.load<typeof DraftList>('src/shared/form/draft-list.ts');
  const { user } = app.load<typeof Auth>('src/shared/auth/store.ts').useAuth.getState();
  await until(async () => (await countGlobalDrafts(user!.id)) === 1);

  await saveRowWithPhotos(app, device);
  await app.until('the report with its photos', () => server.ledger.photos.length === 3);
});

journey('with the screen off, reports and photos go on to the server, and the phone says so', async (phone) => {
  const { server, device, open } = phone;
  const app = open();
  await enterApp(app, accountNamed(server, 'joko'));
  app.setSignal(false);
  for (let report = 0; report < 4; report++) await saveRowWithPhotos(app, device);

  app.screenOff();
  app.setSignal(true);
  await app.until('the notice', () => device.notices.length > 0);
  expect(device.notices).toEqual([{ title: 'Sinkron selesai', body: '20 item berhasil dikirim ke server.' }]);
  expect([server.ledger.applied.length, server.ledger.photos.length]).toEqual([8, 12]);
});

journey('with the screen off, a request without an answer and a cancelled download still end', async (phone) => {
  const { server, open } = phone;
  const app = open();
  await app.see(LOGIN);
  app.screenOff();
  server.fail({ path: '/diam', how: 'no-answer', times: 2 });

  const { apiClient } = app.load<{ apiClient: ReturnType<typeof createHttpClient> }>('src/shared/api/client.ts');
  const message = 'Server terlalu lama menjawab. Coba lagi.';
  await expect(apiClient.get('/diam/data', { timeoutMs: 300 })).rejects.toMatchObject({ message });

  const { files } = app.load<{ files: Files }>('src/platform/files/index.ts');
  const cancel = new AbortController();
  const download = files.download(`${SERVER.origin}/diam/peta`, `${files.cache}peta.zip`, { signal: cancel.signal });
  await app.until('the download to begin', () => server.ledger.received.some(({ path }) => path === '/diam/peta'));
  cancel.abort();
  await expect(download).rejects.toMatchObject({ message: 'The download was cancelled.' });
});

journey('the background task delivers what a killed app has left, without any screen', async (phone) => {
  const { server, device, open, start } = phone;
  const app = open();
  await enterApp(app, accountNamed(server, 'joko'));
  app.setSignal(false);
  await saveRowWithPhotos(app, device);
  app.kill();
  expect(server.ledger.applied).toEqual([]);

  device.hasSignal = true;
  const woken = start();
  expect(await woken.runBackgroundTask()).toBe(true);
  expect([server.ledger.applied.length, server.ledger.photos.length, woken.texts()]).toEqual([2, 3, []]);
});

journey(
  'a phone whose database is damaged saves and sends the next report, and tells what may be missing',
  async (phone) => {
    const { server, device, open } = phone;
    const officer = accountNamed(server, 'joko');
    let app = open();
    await enterApp(app, officer);
    app.kill();
    writeFileSync(`${device.home}/files/SQLite/dorirur.db`, 'x'.repeat(100_000));

    app = open();
    await app.press('Mengerti');
    await untilHome(app, officer);
    await saveRowWithPhotos(app, device);
    await app.until('the report with its photos', () => server.ledger.photos.length === 3);
  },
);

journey(
  'once the phone has lost the key of all secrets, the user signs in again, and what waits still arrives',
  async (phone) => {
    const { server, device, open } = phone;
    const officer = accountNamed(server, 'joko');
    let app = open();
    await enterApp(app, officer);
    app.setSignal(false);
    await saveRowWithPhotos(app, device);

    device.lostKeys.add('key_v1');
    device.hasSignal = true;
    app = open();
    await enterApp(app, officer);
    await app.until('the report with its photos', () => server.ledger.photos.length === 3);
    await untilHome(open(), officer);
  },
);

journey('a finished patrol of a killed app arrives through the background task, with its photos', async (phone) => {
  const { server, device, open, start } = phone;
  const app = open();
  await enterApp(app, accountNamed(server, 'fajar'));
  app.setSignal(false);
  const patrol = await walkPatrol(app, device);
  app.kill();
  expect(server.state.inspeksiRutin.has(patrol)).toBe(false);

  device.hasSignal = true;
  expect(await start().runBackgroundTask()).toBe(true);
  const photo = { fotoUrl: expect.any(String) as string };
  expect(server.state.inspeksiRutin.get(patrol)).toMatchObject({ status: 'SELESAI', hasil: [photo, photo] });
  expect(server.ledger.photos).toHaveLength(2);
});

import * as v from 'valibot';

import { env } from '@/config/env';
import { files } from '@/platform/files';
import { secrets } from '@/platform/secure-store/index.node';
import type { SessionUser } from '@/shared/auth/schemas';
import { useAuth } from '@/shared/auth/store';
import { resetDbConnection } from '@/shared/db/sqlite';
import { initNetListener } from '@/shared/network/net';
import { simpanBersama } from '@/shared/sync/simpan-bersama';

import { startServer } from '../../server';
import { mutation } from '../../server/core/mutation';
import { deliverOnce, startQueues } from './queues';

test('a run in the background sends records and their photos, also while the app is still open behind others', async () => {
  const buat = mutation('temuan.create', { payload: v.unknown() }, ({ state, resourceId }) => {
    state.berfoto.temuan.set(resourceId, { id: resourceId });
  });
  const server = await startServer({ extra: [buat] });
  const [officer] = server.state.accounts.values();
  server.state.sessions.set('token-a', officer!.id);
  jest.replaceProperty(env, 'apiUrl', server.url);
  secrets.set('dorirur.auth.token', 'token-a');
  initNetListener();
  useAuth.setState({ user: { id: officer!.id } as SessionUser, sesiServer: false });

  const stop = startQueues();
  const sourceUri = `${files.cache}a.jpg`;
  await files.writeText(sourceUri, 'foto');
  const record = { type: 'temuan.create', resourceType: 'temuan', payload: {} };
  for (const resourceId of ['t1', 't2']) {
    const fotos = [{ group: 'kondisi', index: 0, sourceUri }] as const;
    await simpanBersama({ mutation: { ...record, resourceId }, laporanType: 'temuan', fotos });
  }
  useAuth.setState({ sesiServer: true });
  await deliverOnce();
  expect(server.ledger.applied.map(({ resourceId }) => resourceId)).toEqual(['t1', 't2']);
  expect(server.ledger.photos).toHaveLength(2);

  stop();
  await resetDbConnection();
  await server.close();
});

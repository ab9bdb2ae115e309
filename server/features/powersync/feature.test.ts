import * as v from 'valibot';

import { AppSchema } from '@/shared/replica/skema-replika';

import { mutation } from '../../core/mutation';
import { startServer, type StandIn } from '../../index';
import { signIn } from '../../testing/client';
import { createPhone, readLines } from '../../testing/phone';

const extra = [
  mutation('uji.hapus-gardu', { payload: v.null() }, ({ state, resourceId }) => {
    state.gardu.delete(resourceId);
  }),
];

let server: StandIn;
let now: number;
beforeAll(async () => {
  now = Date.now();
  server = await startServer({ data: 'demo', extra, now: () => now });
});
afterAll(() => server.close());

/** A phone that is connected and has everything. */
async function synced(username: string) {
  const phone = await createPhone(server, username);
  const checkpoints = phone.sync();
  const next = async () => (await checkpoints.next()).value ?? [];
  return { phone, first: await next(), next, disconnect: () => checkpoints.return(undefined) };
}

const values = (rows: Map<string, Record<string, unknown>>, column: string) =>
  [...new Set([...rows.values()].map((row) => row[column]))].sort();

test('sends every column of every table', async () => {
  const { phone, disconnect } = await synced('adi');
  for (const [table, { columns }] of Object.entries(AppSchema)) {
    const rows = phone.table(table);
    const sent = new Set([...rows.values()].flatMap(Object.keys));
    expect([table, Object.keys(columns).filter((column) => !sent.has(column))]).toEqual([table, []]);
  }
  const [gardu] = phone.table('aset_gardu').values();
  expect(gardu).toMatchObject({
    updated_at: expect.stringMatching(/^\d{4}-\d\d-\d\d 14:00:00Z$/),
    latitude: expect.stringMatching(/^-0\.\d+$/),
  });
  await disconnect();
});

test.each([
  ['adi', ['LAWARO', 'MANDIGA'], 6],
  ['budi', ['LAWARO'], 3],
  ['citra', ['LAWARO'], 3],
  ['fajar', ['LAWARO'], 1],
  ['maya', ['MANDIGA'], 1],
])('gives %s the feeders of the UP3 and the substations of the own units', async (username, up3, ulpCount) => {
  const { phone, disconnect } = await synced(username);
  expect(values(phone.table('master_penyulang'), 'up3_key')).toEqual(up3);
  for (const table of ['aset_gardu', 'aset_gardu_eviden', 'aset_gardu_history', 'aset_gardu_history_eviden']) {
    expect([table, values(phone.table(table), 'ulp_key').length]).toEqual([table, ulpCount]);
  }
  expect(phone.table('master_unit').size).toBe(server.state.master.unit.length);
  await disconnect();
});

test('sends what changed, at once to who is connected and later to others, and nothing twice', async () => {
  const { phone, next, disconnect } = await synced('fajar');
  const away = await synced('eko');
  await away.disconnect();
  const [changed, removed] = [...server.state.gardu.values()].filter(({ ulp }) => ulp === 'Lawaro Kota');

  server.state.gardu.set(changed!.id, { ...changed!, alamat: 'Jl. Baru' });
  server.state.gardu.set('baru', { ...changed!, id: 'baru', eviden: [] });
  server.changed();
  expect((await next()).map(({ op, object_id }) => [op, object_id])).toEqual([
    ['PUT', changed!.id],
    ['PUT', 'baru'],
  ]);

  const removal = {
    id: crypto.randomUUID(),
    type: 'uji.hapus-gardu',
    resourceType: 'uji',
    resourceId: removed!.id,
    payload: null,
    clientActionAt: 1,
    attempts: 0,
  };
  const admin = await signIn(server, 'adi');
  await admin('POST /api/mutations/batch', { mutations: [removal] });
  expect(await next()).toContainEqual(expect.objectContaining({ op: 'REMOVE', object_id: removed!.id }));
  await disconnect();

  const back = away.phone.sync();
  expect((await back.next()).value).toHaveLength(3);
  await back.return(undefined);
  expect((await phone.sync().next()).value).toEqual([]);
  expect(away.phone.table('aset_gardu')).toEqual(phone.table('aset_gardu'));
});

test('gives other rows to a user whose units change', async () => {
  const { phone, next, disconnect } = await synced('fajar');
  const fajar = [...server.state.accounts.values()].find(({ username }) => username === 'fajar')!;
  const move = async (ulp: string) => {
    fajar.ulp = ulp;
    server.changed();
    await next();
    return values(phone.table('aset_gardu'), 'ulp');
  };
  expect(await move('Tompeha')).toEqual(['Tompeha']);
  expect(await move('Lawaro Kota')).toEqual(['Lawaro Kota']);
  await disconnect();
});

test('goes on after a broken connection where it broke', async () => {
  const phone = await createPhone(server, 'fajar');
  server.fail({ path: '/sync/stream', how: 'drop-after' });
  expect((await phone.sync().next()).done).toBe(true);
  expect(phone.table('master_unit').size).toBeGreaterThan(0);

  const { first, disconnect } = await synced('fajar');
  const rest = (await phone.sync().next()).value!;
  expect(rest.length).toBeGreaterThan(0);
  expect(rest.length).toBeLessThan(first.length);
  await disconnect();
});

test('listens to nobody without a token of its own that is still good', async () => {
  const phone = await createPhone(server, 'fajar');
  const [session] = server.state.sessions.keys();
  const headers = { authorization: `Token ${session}`, 'content-type': 'application/json' };
  const wrong = await fetch(`${server.url}/sync/stream`, { method: 'POST', headers, body: '{"buckets":[]}' });
  expect(wrong.status).toBe(401);

  const lines = readLines(await phone.connect());
  expect((await lines.next()).value).toEqual({ token_expires_in: 900 });
  now += 900_000;
  server.changed();
  let last;
  for await (const line of lines) last = line;
  expect(last).toEqual({ token_expires_in: 0 });
  expect((await phone.connect()).status).toBe(401);
});

test('confirms what a phone wrote with the next checkpoint', async () => {
  const phone = await createPhone(server, 'fajar');
  const { data } = (await (await phone.ask('/write-checkpoint2.json?client_id=uji')).json()) as {
    data: { write_checkpoint: string };
  };
  for await (const { checkpoint } of readLines(await phone.connect())) {
    if (!checkpoint) continue;
    expect(checkpoint.write_checkpoint).toBe(data.write_checkpoint);
    break;
  }
});

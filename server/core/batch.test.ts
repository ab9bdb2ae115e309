import { randomUUID } from 'node:crypto';

import * as v from 'valibot';

import { startServer, type StandIn } from '../index';
import { signIn } from '../testing/client';
import { mutation } from './mutation';
import { Refusal } from './reply';

const create = jest.fn(() => ({ childIds: { item: { sementara: 'tetap' } } }));
const extra = [
  mutation('uji.create', { payload: v.object({ isi: v.string() }) }, create),
  mutation('uji.approve', { payload: v.unknown(), roles: ['ADMIN'] }, () => undefined),
  mutation('uji.edit', { payload: v.unknown() }, () => {
    throw new Refusal(409, 'Sudah diubah orang lain', { retryAfterMs: 5000 });
  }),
  mutation('uji.rusak', { payload: v.unknown() }, () => {
    throw new Error('di luar dugaan');
  }),
];

let server: StandIn;
beforeEach(async () => {
  server = await startServer({ extra });
  create.mockClear();
});
afterEach(() => server.close());

const change = (type: string, payload: unknown = null) => ({
  id: randomUUID(),
  type,
  payload,
  resourceType: 'uji',
  resourceId: 'u1',
  clientActionAt: 1,
  attempts: 0,
});

test('applies a change once, however often it is delivered, and answers it alike', async () => {
  const send = await signIn(server, 'fajar');
  const mutations = [change('uji.create', { isi: 'a' })];
  const { id } = mutations[0]!;
  const answer = { id, child_id_map: { item: { sementara: 'tetap' } } };

  server.fail({ path: '/api/mutations/batch', how: 'drop-after' });
  await expect(send('POST /api/mutations/batch', { mutations })).rejects.toThrow();
  expect((await send('POST /api/mutations/batch', { mutations })).body).toEqual({
    results: [{ ...answer, status: 'idempotent_replay' }],
  });
  expect(create).toHaveBeenCalledTimes(1);
  expect(server.ledger.applied).toEqual([
    expect.objectContaining({ id, type: 'uji.create', payload: { isi: 'a' }, username: 'fajar' }),
  ]);
});

test('answers each change of a batch by itself', async () => {
  const send = await signIn(server, 'fajar');
  const types = ['uji.tidak-ada', 'uji.create', 'uji.approve', 'uji.edit', 'uji.rusak'];
  const mutations = [...types.map((type) => change(type)), change('uji.create', { isi: 'b' })];

  expect((await send('POST /api/mutations/batch', { mutations })).body).toMatchObject({
    results: [
      { status: 'failed', error: { category: 'validation', permanent: true } },
      { status: 'failed', error: { category: 'validation', permanent: true } },
      { status: 'failed', error: { category: 'rbac', permanent: true } },
      { status: 'conflict', error: { error: 'Sudah diubah orang lain', retryAfterMs: 5000 } },
      { status: 'failed', error: { category: 'transient', permanent: false } },
      { status: 'ok' },
    ],
  });
  expect(create).toHaveBeenCalledTimes(1);
});

test('takes no more than 20 changes', async () => {
  const send = await signIn(server, 'fajar');
  const mutations = Array.from({ length: 21 }, () => change('uji.create', { isi: 'c' }));
  expect((await send('POST /api/mutations/batch', { mutations })).status).toBe(400);
});

import { getDb, initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import { bacaDariHp } from '@/shared/laporan/baca-rekaman';
import { simpanSalinan } from '@/shared/offline/offline-cache';
import { queueMutation } from '@/testing/outbox-rows';
import { signIn } from '@/testing/sign-in';

import { mergeEditPayload, mergeEditSnapshot, mergePendingEdit } from './gabung-edit';
import { getMutations } from './queue/baca';
import { afterMutationStored, enqueueMutation, type MutationInput } from './queue/enqueue';
import { terapkanHasilBatch } from './queue/hasil';
import { fetchDuePending, tandaiInFlight } from './queue/kiriman';

test.each<[string, unknown, unknown, unknown]>([
  ['what is no object replaces the old one', { a: 1 }, [2], [2]],
  ['nothing readable before', undefined, { a: 1 }, { a: 1 }],
  [
    'fields and parts of the newer edit win',
    { updatedAt: 1, changes: { a: 1, b: 1 }, children: { x: 1, y: 1 }, items: [1, 2] },
    { changes: { b: 2 }, children: { y: 2 }, items: [3] },
    { updatedAt: 1, changes: { a: 1, b: 2 }, children: { x: 1, y: 2 }, items: [3] },
  ],
  [
    'photos to delete are those of both',
    { changes: { fotoHapus: ['x', 'y'], lainHapus: 'x' } },
    { changes: { fotoHapus: ['y', 'z'], lainHapus: ['z'] } },
    { changes: { fotoHapus: ['x', 'y', 'z'], lainHapus: ['z'] } },
  ],
  [
    'a measurement at the busbar drops those per direction',
    { changes: { mode: 'JURUSAN', jurusan: [1], kvaTotal: 27.7 } },
    { changes: { mode: 'INDUK' } },
    { changes: { mode: 'INDUK' } },
  ],
  [
    'its own power stays',
    { changes: { mode: 'JURUSAN', jurusan: [1], kvaTotal: 27.7 } },
    { changes: { mode: 'INDUK', kvaTotal: 69.3 } },
    { changes: { mode: 'INDUK', kvaTotal: 69.3 } },
  ],
])('two edits as one: %s', (_name, lama, baru, expected) => {
  expect(mergeEditPayload(lama, baru)).toEqual(expected);
});

test.each<[unknown, unknown, unknown]>([
  [null, null, null],
  [{ a: 1 }, null, { a: 1 }],
  [{ a: 1, b: 1 }, { b: 2 }, { a: 1, b: 2 }],
  [{ laporan: { a: 1, b: 1 }, x: 1 }, { b: 2 }, { laporan: { a: 1, b: 2 }, x: 1 }],
  [
    { a: 1, b: 1 },
    { laporan: { b: 2 }, x: 2 },
    { laporan: { a: 1, b: 2 }, x: 2 },
  ],
  [
    { laporan: { a: 1, b: 1 }, x: 1 },
    { laporan: { b: 2 }, y: 2 },
    { laporan: { a: 1, b: 2 }, x: 1, y: 2 },
  ],
])('a snapshot %j under %j shows %j', (lama, baru, expected) => {
  expect(mergeEditSnapshot(lama, baru)).toEqual(expected);
});

describe('an edit of a record', () => {
  const edit = (changes: object) => ({
    type: 'temuan.edit',
    resourceType: 'temuan',
    resourceId: 't1',
    payload: { changes },
    optimisticSnapshot: changes,
  });
  const gabungkan = async (input: MutationInput) =>
    (await getDb().transaction((tx) => mergePendingEdit(tx, input, 'u1')))?.id;
  const isi = async () => (await getMutations()).map(({ payload }) => JSON.parse(payload) as unknown);

  beforeEach(async () => {
    await initDatabase();
    await getDb().run('DELETE FROM mutation_queue');
    signIn('u1');
  });
  afterAll(resetDbConnection);

  test('goes with the one that still waits, also when several come at once', async () => {
    await simpanSalinan('temuan', 't1', { id: 't1' });
    const queueId = await enqueueMutation(edit({ a: 1 }));
    const lain = { type: 'temuan.edit', created_at: Date.now() + 1 };
    await queueMutation('rekan', lain);
    await queueMutation('u1', { ...lain, resource_id: 't2' });
    const hasil = await Promise.all([gabungkan(edit({ b: 2 })), gabungkan(edit({ c: 3 }))]);
    expect(hasil).toEqual([queueId, queueId]);
    await afterMutationStored(queueId);
    expect(await isi()).toEqual([{ changes: { a: 1, b: 2, c: 3 } }, {}]);
    expect(await bacaDariHp('temuan', 't1')).toMatchObject({ id: 't1', a: 1, b: 2, c: 3 });
  });

  test('leaves what the one that still waits has changed, although its form was opened before that was saved', async () => {
    const queueId = await enqueueMutation({ ...edit({ a: 2 }), seen: { a: 1 }, rest: { b: 1, c: 1 } });
    expect(await gabungkan({ ...edit({ b: 2 }), seen: { b: 1 }, rest: { a: 1, c: 1 } })).toBe(queueId);
    expect(await isi()).toEqual([{ changes: { a: 2, b: 2 } }]);
    expect((await getMutations()).map(({ rest }) => rest)).toEqual(['{"c":1}']);
  });

  test('leaves the jobs in the same way in one that an earlier version of the app has stored with its whole form', async () => {
    const baris = (...items: string[]) => items.map((item) => ({ item }));
    const lama = { changes: { a: 1 }, children: { items: baris('a', 'b'), material: baris('a') } };
    const seen = { children: { items: baris('a'), material: baris('a') } };
    await enqueueMutation({ ...edit({}), payload: lama, seen });
    const payload = { changes: {}, children: { material: baris('a', 'c') } };
    await gabungkan({ ...edit({}), payload, seen: { 'children.material': baris('a') }, rest: { a: 1 } });
    expect(await isi()).toEqual([{ changes: {}, children: { items: baris('a', 'b'), material: baris('a', 'c') } }]);
    expect((await getMutations()).map(({ rest }) => rest)).toEqual(['{}']);
  });

  test.each([
    ['after a create', { type: 'temuan.create' }],
    ['after a status change', { type: 'temuan.workflow_transition' }],
    ['while the last change is in conflict', { status: 'conflict' }],
    ['while the server may hold the last one already', { error_category: 'transient' }],
  ])('is one of its own %s', async (_name, terakhir) => {
    await queueMutation('u1', { id: '1', type: 'temuan.edit' });
    await queueMutation('u1', { id: '2', type: 'temuan.edit', ...terakhir });
    expect(await gabungkan(edit({ a: 1 }))).toBeUndefined();
    expect(await isi()).toEqual([{}, {}]);
  });

  test('is not lost when the answer to the last one was, whatever the server says to a whole batch later', async () => {
    await enqueueMutation(edit({ a: 1 }));
    for (const category of ['transient', 'validation']) {
      const [row] = await tandaiInFlight((await fetchDuePending()).map(({ id }) => id));
      const error = { category, message: 'Gagal', retryAfterMs: 0, wholeBatch: true };
      await terapkanHasilBatch([{ row: row!, status: 'pending', error }]);
      expect(await gabungkan(edit({ b: 2 }))).toBeUndefined();
    }
  });
});

import { files } from '@/platform/files';
import { keyValueStore } from '@/platform/key-value';
import { keyValueFaults } from '@/platform/key-value/index.node';
import { until } from '@/testing/until';

import { formDraft } from './draft';
import { isDraftId } from './draft-id';
import { draftPhotos } from './draft-photos';

const KEY = 'dorirur.draft.kms-row.u1';
const save = (title: string, id?: string) => formDraft.save('kms-row', 'u1', { id, title, data: {} });
const titles = async () => (await formDraft.list('kms-row', 'u1')).map(({ title }) => title);

beforeEach(async () => {
  keyValueFaults.clear();
  jest.restoreAllMocks();
  await keyValueStore.remove(KEY);
});

test('a draft saved again is listed first, once, and only for its user and module', async () => {
  let now = 1000;
  jest.spyOn(Date, 'now').mockImplementation(() => (now += 1));
  const id = await save('A');
  await save('B');
  await save('A2', id);

  expect(isDraftId(id)).toBe(true);
  expect(await titles()).toEqual(['A2', 'B']);
  expect(await formDraft.count('kms-row', 'u2')).toBe(0);
  expect(await formDraft.get('temuan', 'u1', id)).toBeNull();
});

test('ten drafts saved at once are all kept, and one removed meanwhile stays removed', async () => {
  const old = await save('lama');
  const names = Array.from({ length: 10 }, (_, index) => `D${index}`);
  await Promise.all([formDraft.remove('kms-row', 'u1', old), ...names.map((name) => save(name))]);
  expect((await titles()).sort()).toEqual(names);
});

test.each(['get', 'set'])('when the storage refuses to %s, writes reject and no draft is lost', async (step) => {
  const id = await save('A');
  keyValueFaults.add(new RegExp(`^${step} `));
  await expect(save('B')).rejects.toThrow();
  await expect(formDraft.remove('kms-row', 'u1', id)).rejects.toThrow();
  expect(await titles()).toEqual(step === 'get' ? [] : ['A']);
  const opened = await formDraft.get('kms-row', 'u1', id).catch(() => 'rejected');
  expect(opened).toEqual(step === 'get' ? 'rejected' : expect.objectContaining({ id }));

  keyValueFaults.clear();
  expect(await titles()).toEqual(['A']);
});

test.each(['{', '7', '{"drafts":[null]}'])('the stored text %s holds no drafts', async (text) => {
  await keyValueStore.set(KEY, text);
  expect(await titles()).toEqual([]);
});

test('an entry that can’t be read is not listed, and outlives the writes beside it', async () => {
  const stored = JSON.stringify({ drafts: [{ id: 'd_1_a', savedAt: 'kemarin', data: { zona: 'Z1' } }] });
  await keyValueStore.set(KEY, stored);
  const id = await save('A');
  expect(await titles()).toEqual(['A']);
  await formDraft.remove('kms-row', 'u1', id);
  expect(await keyValueStore.get(KEY)).toBe(stored);
});

test('the single draft of an earlier version can be opened and deleted', async () => {
  await keyValueStore.set(KEY, JSON.stringify({ savedAt: 1_700_000_000_000, data: { zona: 'Z1' } }));
  const { id } = (await formDraft.list('kms-row', 'u1'))[0]!;
  expect(isDraftId(id)).toBe(true);
  expect(await formDraft.get('kms-row', 'u1', id)).toMatchObject({ title: 'Draft lama', data: { zona: 'Z1' } });
  await formDraft.remove('kms-row', 'u1', id);
  expect(await titles()).toEqual([]);
});

test.each(['d_abc_123456', '../../../foto-queue'])('the photos of draft %s go with it, and no others', async (id) => {
  const queued = `${files.documents}foto-queue/a.jpg`;
  const source = `${files.cache}shot`;
  await Promise.all([queued, source].map((uri) => files.writeText(uri, 'foto')));
  await save('A', id);

  const copy = await draftPhotos.persist('kms-row', 'u1', id, source);
  expect(copy).toMatch(/\/draft-photos\/kms-row\/u1\/[\w-]+\/\w+\.jpg$/);
  expect(await draftPhotos.persist('kms-row', 'u1', id, copy)).toBe(copy);

  await formDraft.remove('kms-row', 'u1', id);
  await until(async () => !(await draftPhotos.exists(copy)));
  expect(await draftPhotos.exists(queued)).toBe(true);
  // A phone that loses its power may leave a new file without its content.
  await files.writeText(queued, '');
  expect(await draftPhotos.exists(queued)).toBe(false);
});

import { v7 as uuidv7 } from 'uuid';

import { databaseFaults } from '@/platform/database/index.node';
import { files } from '@/platform/files';
import { fileFaults } from '@/platform/files/index.node';
import { getDb, initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import { bacaBaris, fotoForm, isiSalinan, semuaBaris } from '@/testing/foto-rows';
import { queueMutation } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';

import { enqueueFoto } from '../enqueue';
import { resolveParentChildIds } from './anak';
import { fetchPendingBatch, markPermanentDrop, markSuccess } from './kirim';
import { discardPreparedFotos, withQueuedFotos, prepareFoto, insertFoto } from './sisip';

beforeEach(async () => {
  await emptyPhone();
  signIn('u1');
});
afterEach(() => {
  databaseFaults.clear();
  fileFaults.clear();
});
afterAll(resetDbConnection);

test('the first photo on a new phone is stored with a copy of its own', async () => {
  const input = await fotoForm('foto a', { latitude: -0.5, longitude: 117.1, parentChildTempId: '' });
  const id = await enqueueFoto({ ...input, sourceUri: input.sourceUri.replace('file://', '') });
  await files.remove(input.sourceUri);

  const [row] = await semuaBaris();
  expect(row).toMatchObject({
    id,
    resource: 'temuan',
    resource_client_id: 't1',
    foto_group: 'kondisi',
    photo_index: 0,
    status: 'pending',
    latitude: -0.5,
    longitude: 117.1,
    size_bytes: 6,
    attempts: 0,
    owner_user_id: 'u1',
    next_retry_at: null,
    endpoint: 'v2',
    foto_hash: 'foto a',
    parent_child_temp_id: null,
    captured_at: row!.created_at,
  });
  expect(id).toMatch(new RegExp(`^fq-${row!.created_at.toString(36)}-[0-9a-f]{16}$`));
  expect(row!.local_path).toBe(`${files.documents}foto-queue/${id}.jpg`);
  expect(await files.readText(row!.local_path)).toBe('foto a');
});

test.each([
  ['a full phone', () => fileFaults.add(/copy .*foto-queue/, new Error('ENOSPC'))],
  ['a copy that can not be finished', () => fileFaults.add(/rename .*foto-queue/, new Error('ENOSPC'))],
  ['a row that can not be stored', () => databaseFaults.add(/INSERT INTO foto_upload_queue/, new Error('ENOSPC'))],
])('%s leaves nothing behind, and the caller is told', async (_, rusak) => {
  const input = await fotoForm('a');
  rusak();
  await expect(enqueueFoto(input)).rejects.toThrow('ENOSPC');
  expect([await semuaBaris(), await isiSalinan()]).toEqual([[], []]);
});

test('a photo that does not pass the check is neither copied nor queued', async () => {
  await expect(enqueueFoto(await fotoForm('a', { index: 51 }))).rejects.toThrow('index: ');
  expect(await isiSalinan()).toEqual([]);
});

describe('the same photo again', () => {
  test('in the same place is one row and one copy, also when both come at once', async () => {
    await initDatabase();
    const input = await fotoForm('a', { parentChildId: 'j1' });
    const [satu, dua] = await Promise.all([enqueueFoto(input), enqueueFoto(input)]);
    expect([dua, await enqueueFoto(input)]).toEqual([satu, satu]);
    expect(await semuaBaris()).toHaveLength(1);
    const { local_path } = (await bacaBaris(satu))!;
    expect(await files.readText(local_path)).toBe('a');
  });

  test.each([
    { fotoHash: 'lain' },
    { fotoHash: null },
    { index: 1 },
    { group: 'eviden' as const },
    { phasa: 'r' },
    { whenSlot: 'sesudah' },
    { parentChildTempId: 'j1' },
    { parentChildId: 'j1' },
    { laporanId: 't2' },
    { laporanType: 'inspeksi_gardu' as const },
  ])('is a second row with %j', async (lain) => {
    const input = await fotoForm('a');
    expect(await enqueueFoto({ ...input, ...lain })).not.toBe(await enqueueFoto(input));
  });

  test('is a new row after the first was delivered', async () => {
    const input = await fotoForm('a');
    const lama = await enqueueFoto(input);
    await markSuccess(lama, '/foto/a.jpg');
    expect(await enqueueFoto(input)).not.toBe(lama);
  });

  test('goes last when another one took its place meanwhile', async () => {
    const a = await fotoForm('a');
    await enqueueFoto(a);
    await enqueueFoto(await fotoForm('b'));
    await enqueueFoto(a);
    expect((await semuaBaris()).map((row) => row.foto_hash)).toEqual(['a', 'b', 'a']);
  });

  test('is not left to somebody who is not signed in', async () => {
    const input = await fotoForm('a');
    await enqueueFoto(input);
    signIn('u2');
    const milikku = await enqueueFoto(input);
    expect((await fetchPendingBatch()).map(({ id }) => id)).toEqual([milikku]);
  });

  test.each([
    ['File lokal hilang: kondisi', 'pending'],
    ['Server tolak 403: kondisi', 'failed'],
  ])('replaces a lost copy; after "%s" it is %s', async (alasan, status) => {
    const input = await fotoForm('a');
    const id = await enqueueFoto(input);
    await files.remove((await bacaBaris(id))!.local_path);
    await markPermanentDrop(id, alasan);

    expect(await enqueueFoto(input)).toBe(id);
    const [row, ...lain] = await semuaBaris();
    expect(lain).toEqual([]);
    expect(row!.status).toBe(status);
    expect(await files.readText(row!.local_path)).toBe('a');
  });
});

test('a part that the server knows by now is known to photos that are queued after its answer', async () => {
  const [dulu, lain] = [
    await enqueueFoto(await fotoForm('a', { parentChildTempId: 'e1' })),
    await enqueueFoto(await fotoForm('b', { parentChildTempId: 'e2' })),
  ];
  const disalin = await prepareFoto(await fotoForm('c', { parentChildTempId: 'e1' }));
  expect(await resolveParentChildIds('t1', {})).toBe(0);
  expect(await resolveParentChildIds('t1', { e1: 'server-1' })).toBe(1);
  const baru = await getDb().transaction((tx) => insertFoto(tx, disalin));

  const idAnak = await Promise.all([dulu, lain, baru].map(async (id) => (await bacaBaris(id))!.parent_child_id));
  expect(idAnak).toEqual(['server-1', null, 'server-1']);
});

test('photos that are stored together with a record are shown in it, and leave nothing when that fails', async () => {
  const input = await fotoForm('a');
  const siap = await prepareFoto(input);
  const { foto } = withQueuedFotos({ foto: [{ uri: input.sourceUri }, { uri: 'lain' }] }, [siap]);
  expect(foto).toEqual([{ uri: siap.row.local_path }, { uri: 'lain' }]);
  expect(withQueuedFotos(undefined, [siap])).toBeNull();

  const simpan = getDb().transaction(async (tx) => {
    await insertFoto(tx, siap);
    throw new Error('mutasi gagal');
  });
  await expect(simpan).rejects.toThrow('mutasi gagal');
  await discardPreparedFotos([siap]);
  expect([await semuaBaris(), await isiSalinan()]).toEqual([[], []]);
});

describe('the photo of a record that was just made', () => {
  const laporanId = uuidv7();
  const siapKirim = async () => (await fetchPendingBatch()).length;
  beforeEach(() => jest.useFakeTimers({ now: Date.now(), doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask'] }));
  afterEach(() => jest.useRealTimers());

  test('waits a moment for its create', async () => {
    await enqueueFoto(await fotoForm('a', { laporanId }));
    expect(await siapKirim()).toBe(0);
    jest.advanceTimersByTime(3000);
    expect(await siapKirim()).toBe(1);
  });

  test('need not wait when the create is there', async () => {
    await initDatabase();
    await queueMutation('u1', { resource_id: laporanId });
    await enqueueFoto(await fotoForm('a', { laporanId }));
    expect(await siapKirim()).toBe(1);
  });
});

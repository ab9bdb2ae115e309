/*
 * Checks that a save with photos is stored as a whole or not at all, in the database and among the
 * copied files alike. Each test starts from an emptied phone with `u1` signed in, saves through
 * `simpanBersama` or the transaction beneath it, then compares the photo rows, the queued changes
 * and the copies. Failures come from a removed source file, a database fault or an error thrown
 * inside the transaction.
 */
import { databaseFaults } from '@/platform/database/index.node';
import { files } from '@/platform/files';
import { resetDbConnection } from '@/shared/db/sqlite';
import { insertFoto } from '@/shared/foto-queue/queue/sisip';
import { getMutations, getOptimisticSnapshot } from '@/shared/mutation-queue/queue/baca';
import { _setKickFn, removeIfPending } from '@/shared/mutation-queue/queue/enqueue';
import { fotoForm, isiSalinan, semuaBaris } from '@/testing/foto-rows';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';

import { dalamSatuTransaksi, simpanBersama } from './simpan-bersama';

const kick = jest.fn();

/**
 * The snapshot names the photos by the form's own files, so a test can tell whether the save has
 * pointed it at the copies.
 */
async function temuan() {
  const fotos = [await fotoForm('a'), await fotoForm('b', { index: 1 })];
  const optimisticSnapshot = { id: 't1', foto: fotos.map(({ sourceUri }) => sourceUri) };
  const mutation = { type: 'temuan.create', resourceType: 'temuan', resourceId: 't1', payload: {}, optimisticSnapshot };
  return { mutation, laporanType: 'temuan', fotos } as const;
}

beforeEach(async () => {
  await emptyPhone();
  signIn('u1');
  _setKickFn(kick);
  kick.mockClear();
});
// A fault that was left in place would break the saves of the next test.
afterEach(() => databaseFaults.clear());
afterAll(resetDbConnection);

test('a record is stored with its photos, and shown with them when the form has lost them', async () => {
  const { id } = await simpanBersama(await temuan());
  // The form's files lie in the cache. Once it is gone, only the queue's copies can still supply
  // the photos.
  await files.remove(files.cache);
  expect(kick).toHaveBeenCalledTimes(1);
  expect(await getMutations()).toMatchObject([{ id, user_id: 'u1', resource_id: 't1' }]);
  const rows = await semuaBaris();
  expect(rows).toMatchObject([{ resource_client_id: 't1' }, { resource_client_id: 't1', photo_index: 1 }]);
  expect(await getOptimisticSnapshot(id)).toEqual({ id: 't1', foto: rows.map(({ local_path }) => local_path) });
  expect(await isiSalinan()).toEqual(['a', 'b']);
});

test('a record and its photos belong to one person, whoever signs in while they are copied', async () => {
  const input = await temuan();
  const menyimpan = simpanBersama(input);
  // The save has fixed its user before its first await, so this sign-in comes too late to change
  // the owner.
  signIn('u2');
  await menyimpan;
  expect((await semuaBaris()).map((row) => row.owner_user_id)).toEqual(['u1', 'u1']);
  expect(await getMutations({ userId: 'u1' })).toHaveLength(1);
});

test('a save of several records gives each its photos, and a withdrawal inside it falls with it', async () => {
  // This change waits in the outbox, so that the transaction below has something to withdraw.
  const { id: waiting } = await simpanBersama({ ...(await temuan()), fotos: [], userId: 'u2' });
  const fotos = [await fotoForm('a'), await fotoForm('b', { laporanId: 't2' })];
  const simpan = (terakhir: () => unknown) =>
    dalamSatuTransaksi({ fotos, userId: 'u2' }, async (tx, siap) => {
      // It must hold in both runs: the second finds the change again only because the first was
      // rolled back.
      expect(await removeIfPending(waiting, tx)).toBe(true);
      for (const foto of siap.fotos) await insertFoto(tx, foto, { addedBy: 'm1' });
      terakhir();
    });
  const penuh = new Error('disk full');
  // The error comes after both photo rows were written. The rows and the withdrawal are undone,
  // the copies are deleted, and the caller gets the very same error.
  await expect(
    simpan(() => {
      throw penuh;
    }),
  ).rejects.toBe(penuh);
  expect([await semuaBaris(), await isiSalinan()]).toEqual([[], []]);
  expect(await getMutations({ userId: 'u2' })).toHaveLength(1);

  // The owner is the `userId` that was passed, although `u1` is signed in.
  await simpan(() => {});
  expect(await getMutations({ userId: 'u2' })).toEqual([]);
  expect(await semuaBaris()).toMatchObject(
    ['t1', 't2'].map((resource_client_id) => ({ resource_client_id, owner_user_id: 'u2', added_by_mutation: 'm1' })),
  );
});

// The first case fails while copying, when photo `a` already has its copy. The second fails inside
// the transaction, after both photo rows were inserted.
test.each<[string, () => unknown]>([
  ['a second photo that is gone', () => files.remove(`${files.cache}b.jpg`)],
  ['a phone that is full', () => databaseFaults.add(/INSERT INTO mutation_queue/)],
])('%s leaves nothing behind, and the caller is told', async (_, rusak) => {
  // The input has to be made first, since the first case removes one of its files.
  const input = await temuan();
  await rusak();
  await expect(simpanBersama(input)).rejects.toThrow();
  expect([await semuaBaris(), await getMutations(), await isiSalinan()]).toEqual([[], [], []]);
  // The worker is woken only after the transaction has succeeded, so a failed save must not reach
  // it.
  expect(kick).not.toHaveBeenCalled();
});

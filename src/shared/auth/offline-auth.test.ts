import { createHash } from 'node:crypto';

import { crypto } from '@/platform/crypto';
import { setLogSink, type LogEntry } from '@/shared/monitoring/log';
import { secureStore } from '@/shared/secure/storage';
import { testUser } from '@/testing/sign-in';

import {
  adaKredensialBerlaku,
  cacheCredential,
  clearOfflineCredentialForUser,
  clearRejectedCredential,
  daftarAkunTersimpan,
  OFFLINE_CREDENTIAL_MAX_AGE_MS,
  type OfflineCredentialRecord,
  OfflineCredentialExpiredError,
  perbaruiUserKredensialOffline,
  verifyOffline,
} from './offline-auth';
import { type SessionUser } from './schemas';

const KEY = 'dorirur.auth.offline.multi';
const NOW = Date.UTC(2026, 0, 31);
const person = (id: string, more: Partial<SessionUser> = {}) =>
  testUser({ id, name: `Nama ${id}`, email: `${id}@kantor.example`, ...more });
const stored = async () => (await secureStore.getJSON<Record<string, OfflineCredentialRecord>>(KEY)) ?? {};
const identifiers = async () => Object.keys(await stored());

beforeEach(async () => {
  // A phone that is slow when measured: the fewest iterations.
  let clock = 0;
  jest.spyOn(performance, 'now').mockImplementation(() => (clock += 5000));
  jest.spyOn(Date, 'now').mockReturnValue(NOW);
  await secureStore.remove(KEY);
});

test('who signed in at the server signs in offline with the same identifier and password', async () => {
  await cacheCredential(' Budi@Kantor.example ', 'rahasia-1', person('u1'));
  expect(await stored()).toEqual({
    'budi@kantor.example': {
      v: 2,
      kdf: 'pbkdf2-sha256',
      email: 'budi@kantor.example',
      salt: expect.stringMatching(/^[0-9a-f]{32}$/),
      iterations: 20_000,
      hash: expect.stringMatching(/^[0-9a-f]{64}$/),
      user: person('u1'),
      updatedAt: NOW,
    },
  });
  expect(await verifyOffline('BUDI@kantor.example', 'rahasia-1')).toEqual(person('u1'));
  expect(await verifyOffline('budi@kantor.example', 'Rahasia-1')).toBeNull();
});

test('a new password replaces the old one under each of the identifiers that the user has', async () => {
  await cacheCredential('budi', 'rahasia-1', person('u1'));
  await cacheCredential('siti', 'rahasia-1', person('u2'));
  await cacheCredential('budi@kantor.example', 'rahasia-2', person('u1'));
  expect(await verifyOffline('budi', 'rahasia-1')).toBeNull();
  expect(await verifyOffline('budi', 'rahasia-2')).toEqual(person('u1'));
  expect(await verifyOffline('siti', 'rahasia-1')).toEqual(person('u2'));
});

test('who signed in by name may type the e-mail address, which the list of waiting work fills in', async () => {
  await cacheCredential('budi', 'rahasia-1', person('u1'));
  expect(await verifyOffline('U1@kantor.example', 'rahasia-1')).toEqual(person('u1'));
  expect(await verifyOffline('u1@kantor.example', 'salah-ketik')).toBeNull();
});

test.each(['constructor', '__proto__'])('"%s" is a user name like any other', async (name) => {
  expect(await verifyOffline(name, 'rahasia-1')).toBeNull();
  await cacheCredential(name, 'rahasia-1', person('u1'));
  expect(await verifyOffline(name, 'rahasia-1')).toEqual(person('u1'));
});

test('a credential lasts fourteen days, and only who knows the password learns that it is over', async () => {
  await cacheCredential('budi', 'rahasia-1', person('u1'));
  jest.mocked(Date.now).mockReturnValue(NOW + OFFLINE_CREDENTIAL_MAX_AGE_MS);
  expect(await verifyOffline('budi', 'rahasia-1')).toEqual(person('u1'));
  expect(await adaKredensialBerlaku('u1')).toBe(true);

  await perbaruiUserKredensialOffline(person('u1', { ulp: 'ULP B' }));
  jest.mocked(Date.now).mockReturnValue(NOW + OFFLINE_CREDENTIAL_MAX_AGE_MS + 1);
  await expect(verifyOffline('budi', 'rahasia-1')).rejects.toThrow(OfflineCredentialExpiredError);
  expect(await verifyOffline('budi', 'salah')).toBeNull();
  expect(await adaKredensialBerlaku('u1')).toBe(false);
});

test('a rejected password forgets its user if it opened the phone, whatever identifier came with it', async () => {
  await cacheCredential('budi', 'rahasia-1', person('u1'));
  await cacheCredential('siti', 'rahasia-1', person('u2'));
  await clearRejectedCredential('U1@kantor.example', 'salah-ketik');
  await clearRejectedCredential('orang-lain', 'rahasia-1');
  expect(await identifiers()).toEqual(['budi', 'siti']);
  await clearRejectedCredential('U1@kantor.example', 'rahasia-1');
  expect(await identifiers()).toEqual(['siti']);
});

test('a typo is worked out once, however many identifiers its user has', async () => {
  await cacheCredential('budi', 'rahasia-1', person('u1'));
  await cacheCredential('u1@kantor.example', 'rahasia-1', person('u1'));
  const derive = jest.spyOn(crypto, 'pbkdf2Sha256');
  await clearRejectedCredential('budi', 'salah-ketik');
  expect(derive).toHaveBeenCalledTimes(1);
});

test('a record of an earlier version never expires, and is renewed by signing in', async () => {
  let hash = 'rahasia-1garam';
  for (let round = 0; round < 10_000; round++) hash = createHash('sha256').update(hash).digest('hex');
  await secureStore.setJSON(KEY, { budi: { salt: 'garam', hash, user: person('u1'), updatedAt: 1 } });

  expect(await adaKredensialBerlaku('u1')).toBe(true);
  expect(await verifyOffline('budi', 'salah')).toBeNull();
  expect(await verifyOffline('budi', 'rahasia-1')).toEqual(person('u1'));
  expect((await stored()).budi).toMatchObject({ v: 2, email: 'budi', user: person('u1'), updatedAt: NOW });
  expect(await verifyOffline('budi', 'rahasia-1')).toEqual(person('u1'));
});

describe('with many records', () => {
  const record = (id: string, updatedAt: number) => ({ v: 2, salt: '', hash: '', user: person(id), updatedAt });

  test('the eleventh pushes out the oldest', async () => {
    const ten = Array.from({ length: 10 }, (_, i) => [`n${i}`, record(`u${i}`, i === 6 ? 100 : 200 + i)]);
    await secureStore.setJSON(KEY, Object.fromEntries(ten));
    await cacheCredential('n0', 'rahasia-1', person('u0'));
    await cacheCredential('baru', 'rahasia-1', person('u10'));
    expect(await identifiers()).toEqual(['n0', 'n1', 'n2', 'n3', 'n4', 'n5', 'n7', 'n8', 'n9', 'baru']);
  });

  test('a user with two identifiers is one account, changed and removed as one', async () => {
    await secureStore.setJSON(KEY, { budi: record('u1', 1), siti: record('u2', 2), 'budi@x.y': record('u1', 3) });
    await perbaruiUserKredensialOffline(person('u1', { ulp: 'ULP B' }));
    expect(Object.values(await stored()).map(({ user, updatedAt }) => [user.ulp, updatedAt])).toEqual([
      ['ULP B', 1],
      [person('u2').ulp, 2],
      ['ULP B', 3],
    ]);
    expect(await daftarAkunTersimpan()).toEqual(
      [person('u1'), person('u2')].map(({ id, name, email }) => ({ id, name, email })),
    );
    await clearOfflineCredentialForUser('u1');
    expect(await identifiers()).toEqual(['siti']);
  });
});

test('changes at the same time lose nothing, and a removal holds against a slower write before it', async () => {
  await Promise.all([
    cacheCredential('budi', 'rahasia-1', person('u1')),
    cacheCredential('siti', 'rahasia-2', person('u2')),
    clearOfflineCredentialForUser('u1'),
  ]);
  expect(await identifiers()).toEqual(['siti']);
});

test('nothing of the password reaches the log', async () => {
  const entries: LogEntry[] = [];
  const undo = setLogSink((entry) => entries.push(entry));
  await cacheCredential('budi', 'rahasia-1', person('u1'));
  await verifyOffline('budi', 'salah-sandi');
  undo();
  const { salt, hash } = (await stored()).budi!;
  expect(entries.length).toBeGreaterThan(1);
  for (const secret of ['rahasia-1', 'salah-sandi', salt, hash]) expect(JSON.stringify(entries)).not.toContain(secret);
});

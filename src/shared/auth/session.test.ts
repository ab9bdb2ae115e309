import { SECURE_KEYS, secureStore } from '@/shared/secure/storage';
import { testUser } from '@/testing/sign-in';

import { session } from './session';

const user = testUser({ id: 'u1', name: 'Budi' });
const stored = () => Promise.all([session.getToken(), session.getUser()]);

test('a session is at the server, on the phone only, or over', async () => {
  await session.save('token-a', user);
  expect(await stored()).toEqual(['token-a', user]);
  await session.saveOffline({ ...user, name: 'Budi S.' });
  expect(await stored()).toEqual([null, { ...user, name: 'Budi S.' }]);
  await session.save('token-b', user);
  await session.clear();
  expect(await stored()).toEqual([null, null]);
});

test('an unreadable user counts as none', async () => {
  await secureStore.set(SECURE_KEYS.authUser, '{"id":');
  expect(await session.getUser()).toBeNull();
});

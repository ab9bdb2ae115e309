import { SECURE_KEYS, secureStore } from '@/shared/secure/storage';
import { parseJson } from '@/shared/util/json';

import { type SessionUser } from './schemas';

/** A user with a token is signed in at the server; a user without one only on this phone. */
export const session = {
  /** Rejects when it can't be read: taken for missing, a session that ends would go on at the server. */
  getToken: () => secureStore.getSurely(SECURE_KEYS.authToken),

  /** What the app's last run has left. Rejects when it can't be read: then somebody may be signed in. */
  async restore(): Promise<{ user: SessionUser | null; token: string | null }> {
    const [user, token] = await Promise.all([secureStore.getSurely(SECURE_KEYS.authUser), session.getToken()]);
    return { user: (parseJson(user ?? 'null') ?? null) as SessionUser | null, token };
  },

  getUser: () => secureStore.getJSON<SessionUser>(SECURE_KEYS.authUser),

  /** Leaves the token as it is. */
  saveUser: (user: SessionUser) => secureStore.setJSON(SECURE_KEYS.authUser, user),

  /** Stores a new session. When that fails, the phone keeps nothing of its token. */
  async save(token: string, user: SessionUser): Promise<void> {
    await secureStore.set(SECURE_KEYS.authToken, token);
    try {
      await session.saveUser(user);
    } catch (failure) {
      await secureStore.remove(SECURE_KEYS.authToken);
      throw failure;
    }
  },

  async saveOffline(user: SessionUser): Promise<void> {
    await secureStore.remove(SECURE_KEYS.authToken);
    await secureStore.setJSON(SECURE_KEYS.authUser, user);
  },

  /** Leaves the token, which is nobody's at the next start. The next sign-in ends it at the server. */
  removeUser: () => secureStore.remove(SECURE_KEYS.authUser),

  async clear(): Promise<void> {
    await Promise.all([secureStore.remove(SECURE_KEYS.authToken), session.removeUser()]);
  },
};

import { secureStorage } from '@/platform/secure-store';
import { failureText, log } from '@/shared/monitoring/log';
import { tunggu } from '@/shared/util/tunggu';

/** Keys of the session and the device. Other areas keep keys of their own in the same store. */
export const SECURE_KEYS = {
  authToken: 'dorirur.auth.token',
  authUser: 'dorirur.auth.user',
  deviceId: 'dorirur.device.id',
  profileAvatarUri: 'dorirur.profile.avatarUri',
  /** Whose fetched data is still on the phone after the end of their session. */
  leftBy: 'dorirur.auth.leftBy',
  offlineMapMeta: 'dorirur.offlineMap.meta',
} as const;

/** The phone's key store may be out of reach for a moment, above all while the app starts. */
const TRY_AGAIN_MS = [200, 1000];

async function patiently<Result>(work: () => Promise<Result>): Promise<Result> {
  for (const wait of TRY_AGAIN_MS) {
    try {
      return await work();
    } catch {
      await tunggu(wait);
    }
  }
  await secureStorage.open();
  return work();
}

/**
 * An entry that is empty, or can't be read after some tries, counts as missing, and the next write replaces it: whoever would
 * lose something by that takes `getSurely`. Only a failed write reaches the caller.
 */
export const secureStore = {
  async get(key: string): Promise<string | null> {
    return secureStore.getSurely(key).catch(() => null);
  },

  /** Reads what must never be taken for missing, and rejects when it can't. */
  async getSurely(key: string): Promise<string | null> {
    return (await patiently(() => secureStorage.get(key))) || null;
  },

  async set(key: string, text: string): Promise<void> {
    await patiently(() => secureStorage.set(key, text));
  },

  /** An entry that the store refuses to delete is overwritten, or the next start would find a session that has ended. */
  async remove(key: string): Promise<void> {
    try {
      await secureStorage.remove(key);
    } catch (failure) {
      log.warn('[secure-store] hapus gagal — isi dikosongkan', { key, err: failureText(failure) });
      await secureStorage.set(key, '').catch((again: unknown) => {
        log.error('[secure-store] isi tidak bisa dikosongkan', again, { key });
      });
    }
  },

  /** Reads a JSON value. Its type is not checked. */
  async getJSON<T>(key: string): Promise<T | null> {
    try {
      return JSON.parse((await secureStore.get(key)) ?? 'null') as T | null;
    } catch {
      return null;
    }
  },

  async setJSON(key: string, value: unknown): Promise<void> {
    await secureStore.set(key, JSON.stringify(value));
  },
};

import { env } from '@/config/env';
import { notifications } from '@/platform/notifications';
import { apiClient } from '@/shared/api/client';
import { failureText, log } from '@/shared/monitoring/log';
import { getDeviceMeta } from '@/shared/secure/device';

/** The push token that the server has accepted in this run of the app. */
let tokenTerdaftar: string | null = null;
/** Whether the server has accepted the last try. */
let berhasil = false;

/**
 * Lets the server send notices to this phone for the signed-in user. True once it has accepted. Never fails. Unless `bertanya` is false,
 * it asks the user for a permission that is missing.
 */
export async function daftarkanPushToken({ bertanya = true } = {}): Promise<boolean> {
  berhasil = false;
  if (!notifications.canReceivePush) return false;
  try {
    // Also without push: nothing else asks those who always work from their queue, and its reminders need the permission.
    if (!(await (bertanya ? notifications.askPermission() : notifications.isAllowed()))) return false;
    if (!env.pushProjectId) {
      log.warn('[push] project id tidak ada, token tidak didaftarkan');
      return false;
    }
    const token = await notifications.getPushToken(env.pushProjectId);
    if (!token) return false;
    const { deviceId, platform, appVersion } = await getDeviceMeta();
    await apiClient.post('/api/push/token', { token, deviceId, platform, appVersion });
    tokenTerdaftar = token;
    berhasil = true;
    log.info('[push] token terdaftar');
    return true;
  } catch (failure) {
    log.warn('[push] gagal mendaftarkan token', { err: failureText(failure) });
    return false;
  }
}

/**
 * Makes up for a try that has failed, as on a weak line after the sign-in. Asks the user nothing, so who refuses notices stays
 * undisturbed. Never fails.
 */
export async function pastikanPushToken(): Promise<void> {
  if (!berhasil) await daftarkanPushToken({ bertanya: false });
}

/** Hands over the registered token, once, for whoever has the server delete it. */
export function lupakanPushToken(): string | null {
  const token = tokenTerdaftar;
  tokenTerdaftar = null;
  berhasil = false;
  return token;
}

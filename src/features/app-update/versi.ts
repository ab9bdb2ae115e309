import { env } from '@/config/env';
import { apiClient } from '@/shared/api/client';
import { UNKNOWN_ANSWER } from '@/shared/api/http';
import { versiAplikasi } from '@/shared/ui/versi';
import { isPlainObject } from '@/shared/util/json';

/** The server's verdict on the installed version. The app compares no version numbers for it. */
export interface VersionCheckInfo {
  /** The installed version is no longer supported. */
  updateRequired?: boolean;
  updateAvailable: boolean;
  latestVersion: string;
  minVersion: string;
  /** One change in each line. */
  changelog?: string | null;
  downloadUrl: string;
}

export const getInstalledVersion = (): string => versiAplikasi() || '0.0.0';

/** Asks the server about the installed version. Its answer doesn't move the update gate. Rejects without an answer. */
export async function cekPembaruanSekarang(): Promise<VersionCheckInfo> {
  const channel = env.appEnv === 'production' ? 'production' : 'staging';
  const params = { channel, platform: 'android', installed: getInstalledVersion() };
  const { data } = await apiClient.get('/api/app/version-check', { params });
  if (!isPlainObject(data)) throw new Error(UNKNOWN_ANSWER);
  return data as unknown as VersionCheckInfo;
}

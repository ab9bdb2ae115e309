import { env } from '@/config/env';
import { apiClient } from '@/shared/api/client';
import { bukanPesan } from '@/shared/api/daftar-jawaban';
import { versiAplikasi } from '@/shared/ui/versi';
import { sebagaiTeks, teksAtauNull } from '@/shared/util/nilai';

/** The server's verdict on the installed version. The app compares no version numbers for it. */
export interface VersionCheckInfo {
  /** The installed version is no longer supported. */
  updateRequired: boolean;
  updateAvailable: boolean;
  latestVersion: string;
  minVersion: string;
  /** One change in each line. */
  changelog: string | null;
  downloadUrl: string;
}

export const getInstalledVersion = (): string => versiAplikasi() || '0.0.0';

function bacaVersi(jawaban: unknown): VersionCheckInfo {
  const isi = bukanPesan(jawaban);
  return {
    updateRequired: isi.updateRequired === true,
    updateAvailable: isi.updateAvailable === true,
    latestVersion: sebagaiTeks(isi.latestVersion),
    minVersion: sebagaiTeks(isi.minVersion),
    changelog: teksAtauNull(isi.changelog),
    downloadUrl: sebagaiTeks(isi.downloadUrl),
  };
}

/** Asks the server about the installed version. Its answer doesn't move the update gate. Rejects without an answer. */
export async function cekPembaruanSekarang(): Promise<VersionCheckInfo> {
  const channel = env.appEnv === 'production' ? 'production' : 'staging';
  const params = { channel, platform: 'android', installed: getInstalledVersion() };
  const { data } = await apiClient.get('/api/app/version-check', { params });
  return bacaVersi(data);
}

import * as v from 'valibot';

import { files } from '@/platform/files';
import { apiClient } from '@/shared/api/client';
import { amplop, rekaman, teksOpsional } from '@/shared/schemas/dasar';
import { SECURE_KEYS, secureStore } from '@/shared/secure/storage';
import { kunciWilayah } from '@/shared/util/kunci-wilayah';

import type { JangkauanPeta } from './jangkauan';
import { clearLocalTileCache, OFFLINE_TILES_DIR } from './tile-lokal';

/** The offline map that an administrator has prepared: a ZIP file of tiles for a work area. */
const bundelServer = rekaman({
  url: v.string(),
  sizeBytes: v.number(),
  /** A different hash means a different version. */
  contentHash: v.string(),
  label: v.string(),
  up3: teksOpsional,
  ulp: teksOpsional,
  zoomMin: v.number(),
  zoomMax: v.number(),
});

export type BundelServer = v.InferOutput<typeof bundelServer>;

interface PetaTersimpan extends BundelServer {
  localDir: string;
  /** Is found out when the map is first read, because earlier versions of the app didn't keep it. */
  jangkauan?: JangkauanPeta;
  /** Epoch milliseconds. */
  downloadedAt: number;
}

export type OfflineMapMeta = PetaTersimpan & { jangkauan: JangkauanPeta };

export const offlineMapApi = {
  /** Null when the user's unit has none. */
  async getActive(): Promise<BundelServer | null> {
    const { data } = await apiClient.get('/api/offline-map/active');
    return v.parse(amplop({ active: v.nullable(bundelServer) }), data).active;
  },
};

export const ZIP = `${files.documents}offline-map-download.zip`;
/** Where a new map is unpacked. */
export const DIR_BARU = `${files.documents}offline-tiles-baru/`;
/** Where the old map waits until the new one is in its place. */
export const DIR_LAMA = `${files.documents}offline-tiles-lama/`;

/** Puts the old map back after an update that ended between its two moves. */
async function kembalikanPetaLama(): Promise<void> {
  const hilang = !(await files.info(OFFLINE_TILES_DIR)) && (await files.info(DIR_LAMA));
  if (!hilang) return;
  await files.move(DIR_LAMA, OFFLINE_TILES_DIR);
  clearLocalTileCache();
}

/** Removes temporary files, also those of an installation that was interrupted. */
export async function buangSisa(): Promise<void> {
  await kembalikanPetaLama();
  for (const uri of [ZIP, DIR_BARU, DIR_LAMA]) await files.remove(uri).catch(() => {});
}

let dipulihkan: Promise<void> | undefined;

/** For an update that was killed in an earlier run of the app. Later in this run, one may just be at work. */
export const pulihkanPeta = (): Promise<void> => (dipulihkan ??= buangSisa().catch(() => {}));

/** What is installed on this phone. */
export async function getLocalMeta(): Promise<OfflineMapMeta | null> {
  await pulihkanPeta();
  const meta = await secureStore.getJSON<PetaTersimpan>(SECURE_KEYS.offlineMapMeta);
  if (!meta) return null;
  try {
    if (await files.info(meta.localDir)) {
      if (meta.jangkauan) return meta as OfflineMapMeta;
      return await (await import('./jangkauan')).lengkapi(meta, getLocalMeta);
    }
  } catch {
    return null;
  }
  await secureStore.remove(SECURE_KEYS.offlineMapMeta);
  return null;
}

export const setLocalMeta = (meta: PetaTersimpan): Promise<void> =>
  secureStore.setJSON(SECURE_KEYS.offlineMapMeta, meta);

export async function clearLocalBundle(): Promise<void> {
  clearLocalTileCache();
  await secureStore.remove(SECURE_KEYS.offlineMapMeta);
  // Files that can't be removed are replaced by the next map.
  await files.remove(OFFLINE_TILES_DIR).catch(() => {});
}

/** Whether the installed map is that of another unit: its user was moved, or somebody else has the phone now. */
export function dariUnitLain(lokal: OfflineMapMeta | null, server: BundelServer | null): boolean {
  const beda = (unit: 'up3' | 'ulp', jenis: 'UP3' | 'ULP') =>
    !!lokal?.[unit] && !!server?.[unit] && kunciWilayah(lokal[unit], jenis) !== kunciWilayah(server[unit], jenis);
  return beda('up3', 'UP3') || beda('ulp', 'ULP');
}

export function needsUpdate(lokal: OfflineMapMeta | null, server: BundelServer | null): boolean {
  return server !== null && server.contentHash !== lokal?.contentHash;
}

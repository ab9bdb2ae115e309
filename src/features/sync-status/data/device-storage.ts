import { freeDiskSpace } from '@/platform/device';
import { usePolledValue } from '@/shared/network/polled-value';

import { MIB } from '../aturan/ukuran-berkas';

export type StorageLevel = 'critical' | 'low' | null;

export interface DeviceStorage {
  /** Null when the phone doesn't tell. */
  freeBytes: number | null;
  level: StorageLevel;
}

const TIDAK_DIKETAHUI: DeviceStorage = { freeBytes: null, level: null };

export function classifyStorage(freeBytes: number): StorageLevel {
  if (freeBytes < 100 * MIB) return 'critical';
  return freeBytes < 500 * MIB ? 'low' : null;
}

/** Never fails. */
export async function readDeviceStorage(): Promise<DeviceStorage> {
  const freeBytes = await freeDiskSpace().catch(() => null);
  return freeBytes === null ? TIDAK_DIKETAHUI : { freeBytes, level: classifyStorage(freeBytes) };
}

const mibUtuh = ({ freeBytes }: DeviceStorage) => (freeBytes === null ? null : Math.floor(freeBytes / MIB));

/** The free space changes all the time. Within one MiB that is not worth a redraw. */
export const samaStorage = (a: DeviceStorage, b: DeviceStorage) => a.level === b.level && mibUtuh(a) === mibUtuh(b);

const SUMBER = { key: 'storage', initial: TIDAK_DIKETAHUI, read: readDeviceStorage, equal: samaStorage };

export function useDeviceStorage(intervalMs = 30_000): DeviceStorage {
  return usePolledValue(SUMBER, intervalMs, {});
}

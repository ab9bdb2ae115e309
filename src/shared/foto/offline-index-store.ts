import { create } from 'zustand';

/** The files of queued and saved photos, by the keys that `resolveOfflineFoto` looks for. */
export type OfflineFotoIndex = ReadonlyMap<string, string>;

/** Filled only while the phone is offline; see `startOfflineFotoIndex`. */
export const useOfflineFotoIndex = create<{ entries: OfflineFotoIndex }>(() => ({ entries: new Map() }));

import * as v from 'valibot';

import { keyValueStore } from '@/platform/key-value';
import { parseJson } from '@/shared/util/json';

const MAX_WILAYAH_ENTRIES = 3;

const KOLOM = ['up3', 'ulp', 'kodeGardu'] as const;

const entrySchema = v.object({ ...v.entriesFromList(KOLOM, v.string()), savedAt: v.number() });

export type WilayahGarduEntry = v.InferOutput<typeof entrySchema>;

type Gardu = Omit<WilayahGarduEntry, 'savedAt'>;

/** The substations of a user's last reports, newest first, under `awalan` and the user's id. Nothing here fails. */
export function buatMemoriGardu(awalan: string) {
  async function list(userId: string | undefined): Promise<WilayahGarduEntry[]> {
    if (!userId) return [];
    const daftar = parseJson((await keyValueStore.get(awalan + userId).catch(() => null)) ?? '');
    return Array.isArray(daftar) ? daftar.filter((satu) => v.is(entrySchema, satu)).slice(0, MAX_WILAYAH_ENTRIES) : [];
  }

  async function save(userId: string | undefined, { up3, ulp, kodeGardu }: Gardu): Promise<void> {
    const baru = { up3: up3.trim(), ulp: ulp.trim(), kodeGardu: kodeGardu.trim(), savedAt: Date.now() };
    if (!userId || !baru.up3 || !baru.ulp) return;
    const lain = (await list(userId)).filter((satu) => KOLOM.some((kolom) => satu[kolom] !== baru[kolom]));
    await keyValueStore
      .set(awalan + userId, JSON.stringify([baru, ...lain].slice(0, MAX_WILAYAH_ENTRIES)))
      .catch(() => {});
  }

  return { list, save };
}

export const pengukuranWilayahMemory = buatMemoriGardu('dorirur.pengukuran-gardu.wilayah.recent.');

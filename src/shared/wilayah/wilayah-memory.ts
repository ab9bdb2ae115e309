import * as v from 'valibot';

import { keyValueStore } from '@/platform/key-value';

import type { SegmenWilayah } from './segmen';

const wilayahEntry = v.object({
  up3: v.string(),
  ulp: v.string(),
  penyulang: v.string(),
  zona: v.string(),
  segmen: v.pipe(v.string(), v.nonEmpty()),
  /** Epoch milliseconds. */
  savedAt: v.number(),
});
export type WilayahEntry = v.InferOutput<typeof wilayahEntry>;

const isValid = (isi: unknown) => v.is(wilayahEntry, isi);

const MAX_WILAYAH_ENTRIES = 3;

const listKey = (userId: string) => `dorirur.wilayah.recent.${userId}`;
/** Where earlier versions kept the last area only. */
const kunciLama = (userId: string) => `dorirur.wilayah.last.${userId}`;

const identitas = ({ up3, ulp, penyulang, zona, segmen }: SegmenWilayah) =>
  [up3, ulp, penyulang, zona, segmen].join('|');

async function baca(kunci: string): Promise<unknown> {
  return JSON.parse((await keyValueStore.get(kunci)) ?? 'null') as unknown;
}

const tulis = (userId: string, daftar: readonly WilayahEntry[]) =>
  keyValueStore.set(listKey(userId), JSON.stringify(daftar));

async function bacaDaftar(userId: string): Promise<WilayahEntry[]> {
  const daftar = await baca(listKey(userId));
  if (Array.isArray(daftar)) return daftar.filter(isValid).slice(0, MAX_WILAYAH_ENTRIES);
  const terakhir = await baca(kunciLama(userId));
  if (!isValid(terakhir)) return [];
  await tulis(userId, [terakhir]);
  await keyValueStore.remove(kunciLama(userId)).catch(() => {});
  return [terakhir];
}

type Pengguna = string | null | undefined;

/**
 * The areas that this user's last reports were about, for one tap in the next form. Nothing here fails: whoever has no
 * shortcut chooses by hand.
 */
export const wilayahMemory = {
  MAX_WILAYAH_ENTRIES,

  /** Newest first. */
  async list(userId: Pengguna): Promise<WilayahEntry[]> {
    if (!userId) return [];
    return bacaDaftar(userId).catch(() => []);
  },

  async save(userId: Pengguna, wilayah: SegmenWilayah): Promise<void> {
    const { up3, ulp, penyulang, zona, segmen } = wilayah;
    if (!userId || !up3 || !ulp || !zona || !segmen) return;
    const lain = (await wilayahMemory.list(userId)).filter((satu) => !wilayahMemory.matches(satu, wilayah));
    const daftar = [{ up3, ulp, penyulang, zona, segmen, savedAt: Date.now() }, ...lain].slice(0, MAX_WILAYAH_ENTRIES);
    await tulis(userId, daftar).catch(() => {});
  },

  async clear(userId: Pengguna): Promise<void> {
    if (!userId) return;
    for (const kunci of [listKey(userId), kunciLama(userId)]) await keyValueStore.remove(kunci).catch(() => {});
  },

  /** "Z2 · S-14". */
  formatShortLabel: ({ zona, segmen }: Pick<SegmenWilayah, 'zona' | 'segmen'>): string =>
    [zona, segmen].filter(Boolean).join(' · '),

  matches: (a: SegmenWilayah, b: SegmenWilayah): boolean => identitas(a) === identitas(b),
};

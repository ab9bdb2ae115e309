import * as v from 'valibot';

import { keyValueStore } from '@/platform/key-value';

import { identitasSegmen, type SegmenWilayah } from './segmen';

const wilayahEntry = v.object({
  up3: v.string(),
  ulp: v.string(),
  penyulang: v.string(),
  zona: v.string(),
  segmen: v.string(),
  /** Epoch milliseconds. */
  savedAt: v.number(),
});
export type WilayahEntry = v.InferOutput<typeof wilayahEntry>;

const MAX_WILAYAH_ENTRIES = 3;

type Pengguna = string | null | undefined;

interface AturanMemory {
  /** An area that lacks one of these is not remembered. */
  wajib?: readonly (keyof SegmenWilayah)[];
  /** Where earlier versions kept the last area only. */
  awalanLama?: string;
}

async function baca(kunci: string): Promise<unknown> {
  return JSON.parse((await keyValueStore.get(kunci)) ?? 'null') as unknown;
}

/**
 * The areas that a user's last reports were about, for one tap in the next form. They are kept under `awalan` and the
 * user's id. Nothing here fails: whoever has no shortcut chooses by hand.
 */
export function buatWilayahMemory(awalan: string, aturan: AturanMemory = {}) {
  const { wajib = ['up3', 'ulp', 'zona', 'segmen'], awalanLama } = aturan;
  const isValid = (isi: unknown): isi is WilayahEntry =>
    v.is(wilayahEntry, isi) && (isi.segmen !== '' || !wajib.includes('segmen'));
  const matches = (a: SegmenWilayah, b: SegmenWilayah) => identitasSegmen(a) === identitasSegmen(b);

  const tulis = (userId: string, daftar: readonly WilayahEntry[]) =>
    keyValueStore.set(awalan + userId, JSON.stringify(daftar));

  async function bacaDaftar(userId: string): Promise<WilayahEntry[]> {
    const daftar = await baca(awalan + userId);
    if (Array.isArray(daftar)) return daftar.filter(isValid).slice(0, MAX_WILAYAH_ENTRIES);
    if (!awalanLama) return [];
    const terakhir = await baca(awalanLama + userId);
    if (!isValid(terakhir)) return [];
    await tulis(userId, [terakhir]);
    await keyValueStore.remove(awalanLama + userId).catch(() => {});
    return [terakhir];
  }

  /** Newest first. */
  async function list(userId: Pengguna): Promise<WilayahEntry[]> {
    return userId ? bacaDaftar(userId).catch(() => []) : [];
  }

  async function save(userId: Pengguna, wilayah: SegmenWilayah): Promise<void> {
    if (!userId || wajib.some((tingkat) => !wilayah[tingkat])) return;
    const { up3, ulp, penyulang, zona, segmen } = wilayah;
    const lain = (await list(userId)).filter((satu) => !matches(satu, wilayah));
    const daftar = [{ up3, ulp, penyulang, zona, segmen, savedAt: Date.now() }, ...lain].slice(0, MAX_WILAYAH_ENTRIES);
    await tulis(userId, daftar).catch(() => {});
  }

  async function clear(userId: Pengguna): Promise<void> {
    if (!userId) return;
    for (const kunci of [awalan, awalanLama]) if (kunci) await keyValueStore.remove(kunci + userId).catch(() => {});
  }

  /** "Z2 · S-14". */
  const formatShortLabel = ({ zona, segmen }: Pick<SegmenWilayah, 'zona' | 'segmen'>) =>
    [zona, segmen].filter(Boolean).join(' · ');

  return { MAX_WILAYAH_ENTRIES, list, save, clear, matches, formatShortLabel };
}

export type WilayahMemory = ReturnType<typeof buatWilayahMemory>;

/** Shared by the ROW and the P0 report. */
export const wilayahMemory = buatWilayahMemory('dorirur.wilayah.recent.', { awalanLama: 'dorirur.wilayah.last.' });

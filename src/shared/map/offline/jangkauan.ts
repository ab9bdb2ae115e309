import { files } from '@/platform/files';
import type { LngLatBounds } from '@/platform/map/types';
import { SECURE_KEYS, secureStore } from '@/shared/secure/storage';

import { koordinatPiksel, kunciTile, UKURAN_TILE } from '../tile';

/** How far an offline map reaches. */
export interface JangkauanPeta {
  /** The zoom of its finest tiles. */
  zoom: number;
  batas: LngLatBounds;
}

/**
 * Of tiles by their names, "<z>/<x>/<y>.png". A coarse tile counts only where there is no finer one: most of it lies outside. Each
 * counts without its outermost pixels, because the renderer takes a border between two tiles for a part of both.
 */
export function jangkauanTile(nama: readonly string[]): JangkauanPeta {
  const tile = nama.filter((satu) => satu.endsWith('.png')).map((satu) => satu.slice(0, -4).split('/').map(Number));
  const berisi = new Set(tile.map(([z, x, y]) => kunciTile(z! - 1, x! >> 1, y! >> 1)));
  const batas: LngLatBounds = [180, 90, -180, -90];
  for (const [z, x, y] of tile as [number, number, number][]) {
    if (berisi.has(kunciTile(z, x, y))) continue;
    const baratLaut = koordinatPiksel({ x: x * UKURAN_TILE + 1, y: y * UKURAN_TILE + 1 }, z);
    const tenggara = koordinatPiksel({ x: (x + 1) * UKURAN_TILE - 1, y: (y + 1) * UKURAN_TILE - 1 }, z);
    batas[0] = Math.min(batas[0], baratLaut.longitude);
    batas[1] = Math.min(batas[1], tenggara.latitude);
    batas[2] = Math.max(batas[2], tenggara.longitude);
    batas[3] = Math.max(batas[3], baratLaut.latitude);
  }
  return { zoom: tile.reduce((terhalus, [z]) => Math.max(terhalus, z!), 0), batas };
}

interface Terpasang {
  localDir: string;
  downloadedAt: number;
}

/**
 * Finds out how far an installed map reaches, and keeps it. That may take seconds: of a map that was replaced or removed
 * meanwhile nothing is kept, and `bacaLagi` tells what is there now.
 */
export async function lengkapi<Peta extends Terpasang, Kini>(peta: Peta, bacaLagi: () => Promise<Kini>) {
  const nama = await daftarTile(peta.localDir);
  const kini = await secureStore.getJSON<Terpasang>(SECURE_KEYS.offlineMapMeta);
  if (kini?.downloadedAt !== peta.downloadedAt) return bacaLagi();
  if (nama.length === 0) throw new Error('Peta offline tidak berisi tile.');
  const lengkap = { ...peta, jangkauan: jangkauanTile(nama) };
  // Where it can't be kept, it is looked for again.
  await secureStore.setJSON(SECURE_KEYS.offlineMapMeta, lengkap).catch(() => {});
  return lengkap;
}

async function daftarTile(folder: string): Promise<string[]> {
  const nama: string[] = [];
  for (const z of await files.list(folder)) {
    // Beside the folders of tiles lie JSON files.
    if (z.includes('.')) continue;
    for (const x of await files.list(`${folder}${z}/`)) {
      for (const y of await files.list(`${folder}${z}/${x}/`)) nama.push(`${z}/${x}/${y}`);
    }
  }
  return nama;
}

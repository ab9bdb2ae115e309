import type { TiangJalur } from './isian';

/**
 * The order of the poles, with the user's place in it. Places are pole ids, so they follow their pole when it moves.
 */
export interface Susunan {
  jalur: readonly TiangJalur[];
  sorot: string | null;
  /** The id of the pole whose row is unfolded. */
  terbuka: string | null;
  /** The id of the pole after which new poles go, instead of to the end. */
  sisipSetelah: string | null;
}

/** A pole's index in the line, or -1 for one that isn't in it. */
export function indeksTiang(jalur: readonly TiangJalur[], tiangId: string | null): number {
  return jalur.findIndex((tiang) => tiang.tiangId === tiangId);
}

/** No wire arrives at the first pole. */
function tanpaKhususDiPangkal(jalur: readonly TiangJalur[]): readonly TiangJalur[] {
  const [pertama, ...sisa] = jalur;
  return pertama?.khusus ? [{ ...pertama, khusus: null }, ...sisa] : jalur;
}

/**
 * The insertion point moves on to the new pole, so that poles follow each other in the order in which they are picked.
 */
export function masukkan(susunan: Susunan, tiang: TiangJalur): Susunan {
  const { jalur, sisipSetelah } = susunan;
  if (indeksTiang(jalur, tiang.tiangId) >= 0) return susunan;
  const di = sisipSetelah === null ? jalur.length : indeksTiang(jalur, sisipSetelah) + 1;
  return {
    ...susunan,
    jalur: [...jalur.slice(0, di), tiang, ...jalur.slice(di)],
    sorot: tiang.tiangId,
    sisipSetelah: sisipSetelah && tiang.tiangId,
  };
}

export function buang(susunan: Susunan, tiangId: string): Susunan {
  const { jalur, sisipSetelah } = susunan;
  const di = indeksTiang(jalur, tiangId);
  if (di < 0) return susunan;
  return {
    jalur: tanpaKhususDiPangkal(jalur.filter((_, ke) => ke !== di)),
    sorot: null,
    terbuka: null,
    sisipSetelah: sisipSetelah === tiangId ? (jalur[di - 1]?.tiangId ?? null) : sisipSetelah,
  };
}

/**
 * Lets a pole change places with the one before it (-1) or after it (1). The first two then still have their span between them,
 * whose conductor is stored with the second.
 */
export function geser(susunan: Susunan, tiangId: string, arah: -1 | 1): Susunan {
  const jalur = [...susunan.jalur];
  const di = indeksTiang(jalur, tiangId);
  const [ini, tetangga] = [jalur[di], jalur[di + arah]];
  if (!ini || !tetangga) return susunan;
  jalur[di] = tetangga;
  jalur[di + arah] = ini;
  const [pertama, kedua, ...sisa] = jalur;
  if (!pertama?.khusus || !kedua) return { ...susunan, jalur };
  return { ...susunan, jalur: [{ ...pertama, khusus: null }, { ...kedua, khusus: pertama.khusus }, ...sisa] };
}

/**
 * Turns the line around. Each span keeps its conductor, which is stored with the pole at its end: now the other one.
 */
export function balik(susunan: Susunan): Susunan {
  const terbalik = [...susunan.jalur].reverse();
  return { ...susunan, jalur: terbalik.map((tiang, ke) => ({ ...tiang, khusus: terbalik[ke - 1]?.khusus ?? null })) };
}

export function ubahBaris(susunan: Susunan, tiangId: string, ubahan: Partial<TiangJalur>): Susunan {
  return {
    ...susunan,
    jalur: susunan.jalur.map((tiang) => (tiang.tiangId === tiangId ? { ...tiang, ...ubahan } : tiang)),
  };
}

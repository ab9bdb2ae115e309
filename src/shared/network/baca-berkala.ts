import { useState } from 'react';

import { usePolling } from './polling';

interface Bacaan<Nilai> {
  /** What the value is about. One that was read about something else isn't shown. Empty: nothing to read. */
  tentang: string;
  awal: Nilai;
  baca: () => Promise<Nilai>;
  sama: (lama: Nilai, baru: Nilai) => boolean;
}

/** Reads again and again, less often while nothing changes. The value keeps its identity, also when it can't be read. */
export function useBacaBerkala<Nilai>(
  { tentang, awal, baca, sama }: Bacaan<Nilai>,
  baseMs: number,
  pace: Parameters<typeof usePolling>[2],
): Nilai {
  const [terbaca, setTerbaca] = useState({ tentang, nilai: awal });
  const nilai = terbaca.tentang === tentang ? terbaca.nilai : awal;

  async function perbarui(): Promise<boolean> {
    const baru = await baca();
    if (sama(nilai, baru)) return false;
    setTerbaca({ tentang, nilai: baru });
    return true;
  }
  usePolling(() => perbarui().catch(() => false), baseMs, { enabled: tentang !== '', ...pace });
  return nilai;
}

export function samaPeta<Nilai>(
  a: ReadonlyMap<string, Nilai>,
  b: ReadonlyMap<string, Nilai>,
  samaNilai: (a: Nilai, b: Nilai) => boolean = Object.is,
): boolean {
  if (a.size !== b.size) return false;
  return [...a].every(([kunci, nilai]) => {
    const lain = b.get(kunci);
    return lain !== undefined && samaNilai(nilai, lain);
  });
}

/** The same for the same ids in another order. */
export const kunciDaftar = (ids: readonly string[]) => [...ids].sort().join('|');

type Baris<Kolom extends string> = { readonly [kolom in Kolom]?: string | number | boolean | null };

/** Whether two records hold identical values under the same keys. */
export function samaDangkal<T extends object>(a: T, b: T): boolean {
  if (a === b) return true;
  const kunci = Object.keys(a) as (keyof T)[];
  return kunci.length === Object.keys(b).length && kunci.every((satu) => a[satu] === b[satu]);
}

export function samaPerElemen<T>(a: readonly T[], b: readonly T[]): boolean {
  return a === b || (a.length === b.length && a.every((satu, index) => satu === b[index]));
}

/** A text that changes with the named columns of the rows, so that a poller can skip what it has already seen. */
export function sidikBaris<Kolom extends string>(baris: readonly Baris<Kolom>[], kolom: readonly Kolom[]): string {
  return baris.map((satu) => kolom.map((nama) => String(satu[nama] ?? '')).join(':')).join('|');
}

/** Keeps what ran a moment ago from running again. The caller marks the runs that count. */
export function buatGerbangJeda(jedaMs: number) {
  let terakhir = -Infinity;
  return {
    // A clock that was set back must not keep the gate shut until it catches up.
    boleh: (sekarang: number) => Math.abs(sekarang - terakhir) >= jedaMs,
    tandai: (sekarang: number) => {
      terakhir = sekarang;
    },
  };
}

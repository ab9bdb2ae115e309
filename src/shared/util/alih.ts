/** A list without a value that it holds, or with one that it doesn't. */
export function alihDiDaftar<Nilai>(daftar: readonly Nilai[], nilai: Nilai): Nilai[] {
  return daftar.includes(nilai) ? daftar.filter((satu) => satu !== nilai) : [...daftar, nilai];
}

/** A copy of the set with this value, or without it if it was there. */
export function alihDiSet<Nilai>(set: ReadonlySet<Nilai>, nilai: Nilai): Set<Nilai> {
  const baru = new Set(set);
  if (!baru.delete(nilai)) baru.add(nilai);
  return baru;
}

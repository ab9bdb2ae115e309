/**
 * Computes once for each list and further arguments, whoever asks: the same list always gives the same result, and both
 * are forgotten together. The arguments must be plain values.
 */
export function ingatPerDaftar<Daftar extends object, Lain extends unknown[], Hasil>(
  hitung: (daftar: Daftar, ...lain: Lain) => Hasil,
): (daftar: Daftar, ...lain: Lain) => Hasil {
  const semua = new WeakMap<Daftar, Map<string, Hasil>>();
  return (daftar, ...lain) => {
    const hasil = semua.get(daftar) ?? new Map<string, Hasil>();
    semua.set(daftar, hasil);
    const kunci = JSON.stringify(lain);
    if (!hasil.has(kunci)) hasil.set(kunci, hitung(daftar, ...lain));
    return hasil.get(kunci) as Hasil;
  };
}

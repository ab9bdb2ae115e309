/** Computes once for each argument and keeps the answers for good: only for a small set of arguments. */
export function ingat<Kunci, Hasil>(hitung: (kunci: Kunci) => Hasil): (kunci: Kunci) => Hasil {
  const hasil = new Map<Kunci, Hasil>();
  return (kunci) => {
    const ada = hasil.get(kunci);
    if (ada !== undefined) return ada;
    const baru = hitung(kunci);
    hasil.set(kunci, baru);
    return baru;
  };
}

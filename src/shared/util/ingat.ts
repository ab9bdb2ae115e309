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

/** Computes once for each object, and forgets the answer with it. */
export function ingatPerObjek<Objek extends object, Hasil>(hitung: (objek: Objek) => Hasil): (objek: Objek) => Hasil {
  const hasil = new WeakMap<Objek, { isi: Hasil }>();
  return (objek) => {
    const ada = hasil.get(objek);
    if (ada) return ada.isi;
    const isi = hitung(objek);
    hasil.set(objek, { isi });
    return isi;
  };
}

import { samaPerElemen } from './pembanding';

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

/**
 * Computes once for each object and what goes with it, and forgets the answer with the object. It computes anew when one
 * of the others is no longer the same.
 */
export function ingatDengan<Objek extends object, Bahan extends readonly unknown[], Hasil>(
  hitung: (objek: Objek, ...bahan: Bahan) => Hasil,
): (objek: Objek, ...bahan: Bahan) => Hasil {
  const hasil = new WeakMap<Objek, { bahan: Bahan; isi: Hasil }>();
  return (objek, ...bahan) => {
    const ada = hasil.get(objek);
    if (ada && samaPerElemen(ada.bahan, bahan)) return ada.isi;
    const isi = hitung(objek, ...bahan);
    hasil.set(objek, { bahan, isi });
    return isi;
  };
}

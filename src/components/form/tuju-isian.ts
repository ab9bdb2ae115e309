import { createContext, use, useEffect, useRef } from 'react';
import type { View } from 'react-native';

import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

/** A part of a form that a message can name. */
interface BagianBernama {
  nama: string;
}

export interface BagianTerpasang extends BagianBernama {
  view: View | null;
  /** Unfolds what it hides. */
  buka: () => void;
}

/** The named parts of the form around, in the order in which they were mounted. */
export const DaftarBagian = createContext<Set<BagianTerpasang> | null>(null);

/** Lets a message that names this part lead to it. Set the returned ref on its view. */
export function useBagianBernama(nama: string, buka: () => void = () => {}) {
  const daftar = use(DaftarBagian);
  const view = useRef<View>(null);
  const bukaKini = useFungsiStabil(buka);
  useEffect(() => {
    const bagian = {
      nama,
      buka: bukaKini,
      get view() {
        return view.current;
      },
    };
    daftar?.add(bagian);
    return () => void daftar?.delete(bagian);
  }, [daftar, nama, bukaKini]);
  return view;
}

/** What a message calls something whose part has another name. */
const NAMA_LAIN = new Map([
  ['lokasi', 'koordinat'],
  ['latitude', 'koordinat'],
  ['longitude', 'koordinat'],
  ['item', 'temuan'],
]);

const kata = (teks: string) =>
  new Set(
    teks
      .toLowerCase()
      .match(/[\p{L}\d]+/gu)
      ?.map((satu) => NAMA_LAIN.get(satu) ?? satu),
  );

/** The part whose name has most in common with a message, such as "Foto Sebelum" with "Foto sebelum wajib diisi". */
export function bagianDisebut<Bagian extends BagianBernama>(pesan: string, daftar: Iterable<Bagian>): Bagian | null {
  const disebut = kata(pesan);
  let terbaik: { bagian: Bagian; sama: number; lain: number } | null = null;
  for (const bagian of daftar) {
    const semua = [...kata(bagian.nama)];
    const sama = semua.filter((satu) => disebut.has(satu)).join('').length;
    const lain = semua.join('').length - sama;
    if (sama === 0) continue;
    if (!terbaik || sama > terbaik.sama || (sama === terbaik.sama && lain < terbaik.lain)) {
      terbaik = { bagian, sama, lain };
    }
  }
  return terbaik?.bagian ?? null;
}

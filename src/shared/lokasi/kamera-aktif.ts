import { create } from 'zustand';

interface KameraAktif {
  /** How many cameras of the app are open. */
  jumlah: number;
  buka: () => void;
  tutup: () => void;
}

/** The camera and the satellite receiver together heat a cheap phone: who watches the position pauses meanwhile. */
export const useKameraAktif = create<KameraAktif>((set) => ({
  jumlah: 0,
  buka: () => set(({ jumlah }) => ({ jumlah: jumlah + 1 })),
  tutup: () => set(({ jumlah }) => ({ jumlah: Math.max(0, jumlah - 1) })),
}));

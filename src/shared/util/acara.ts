/** An event with its listeners. */
export interface Acara<Isi> {
  /** Returns the function that stops it. */
  dengarkan: (pendengar: (isi: Isi) => void) => () => void;
  /** Calls the listeners. It never fails: a listener's failure must not disturb the work that it is told about. */
  umumkan: (isi: Isi) => void;
}

export function buatAcara<Isi>(): Acara<Isi> {
  const semua = new Set<(isi: Isi) => void>();
  return {
    dengarkan(pendengar) {
      semua.add(pendengar);
      return () => void semua.delete(pendengar);
    },
    umumkan(isi) {
      for (const pendengar of semua) {
        try {
          pendengar(isi);
        } catch {
          // The other listeners still have to hear of it.
        }
      }
    },
  };
}

import { nextTask } from './next-task';

/** Long work that can be put down between its steps. */
export type Bertahap<Hasil> = Generator<void, Hasil, void>;

/** So many rows a step: some milliseconds on a cheap phone's engine. */
export const BARIS_PER_LANGKAH = 300;

/** `map` in steps. */
export function* petakanBertahap<Baris, Hasil>(
  daftar: readonly Baris[],
  ubah: (baris: Baris, index: number) => Hasil,
): Bertahap<Hasil[]> {
  const hasil: Hasil[] = [];
  for (const [index, baris] of daftar.entries()) {
    if (index > 0 && index % BARIS_PER_LANGKAH === 0) yield;
    hasil.push(ubah(baris, index));
  }
  return hasil;
}

/** Does all of the work now. */
export function sekaligus<Hasil>(kerja: Bertahap<Hasil>): Hasil {
  for (;;) {
    const langkah = kerja.next();
    if (langkah.done) return langkah.value;
  }
}

/** The phone's engine begins a task only with the next frame. Single steps that have little to do would wait longer than they work. */
const SATU_TUGAS_MS = 8;

/** Does the steps in small tasks, so that the app answers taps between them. Null when the work was called off. */
export function langkahDemiLangkah<Hasil>(kerja: Bertahap<Hasil>): Promise<Hasil>;
export function langkahDemiLangkah<Hasil>(kerja: Bertahap<Hasil>, batal: AbortSignal): Promise<Hasil | null>;
export async function langkahDemiLangkah<Hasil>(kerja: Bertahap<Hasil>, batal?: AbortSignal): Promise<Hasil | null> {
  for (;;) {
    await nextTask();
    if (batal?.aborted) return null;
    const mulai = performance.now();
    do {
      const langkah = kerja.next();
      if (langkah.done) return langkah.value;
    } while (performance.now() - mulai < SATU_TUGAS_MS);
  }
}

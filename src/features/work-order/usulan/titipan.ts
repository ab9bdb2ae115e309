import type { AwalBuatWo } from './aturan';

// A link can't carry a hundred substations, so the form is given a key, and finds here what it starts with. It lasts as
// long as the app runs, and the form opens empty after that.

const titipan = new Map<string, AwalBuatWo>();
let nomor = 0;

export function titipAwalBuatWo(awal: AwalBuatWo): string {
  nomor += 1;
  const kunci = `u${Date.now().toString(36)}${nomor}`;
  titipan.set(kunci, awal);
  return kunci;
}

export const ambilAwalBuatWo = (kunci: string | null | undefined): AwalBuatWo | null =>
  (kunci && titipan.get(kunci)) || null;

export const MENIT = 60_000;
export const JAM = 60 * MENIT;
export const HARI = 24 * JAM;

/** How far the company's clocks are ahead of UTC. */
const WITA = 8 * JAM;

export const iso = (saat: number) => new Date(saat).toISOString();

/** The day in WITA, as "YYYY-MM-DD". */
export const tanggalWita = (saat: number) => iso(saat + WITA).slice(0, 10);

/** A moment in the working hours of a day so many days ago. Today's moments all lie before `sekarang`. */
export function saatKerja(sekarang: number, hariLalu: number, bagian: number): number {
  const tengahMalam = Math.floor((sekarang + WITA) / HARI) * HARI - WITA - hariLalu * HARI;
  const selesai = Math.min(tengahMalam + 17 * JAM, sekarang);
  const mulai = Math.max(tengahMalam, Math.min(tengahMalam + 8 * JAM, selesai - JAM));
  return Math.floor(mulai + (selesai - mulai) * bagian);
}

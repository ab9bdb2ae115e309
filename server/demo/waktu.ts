export const MENIT = 60_000;
export const JAM = 60 * MENIT;
export const HARI = 24 * JAM;

/** How far the company's clocks are ahead of UTC. */
const WITA = 8 * JAM;

export const iso = (saat: number) => new Date(saat).toISOString();

/** The day in WITA, as "YYYY-MM-DD". */
export const tanggalWita = (saat: number) => iso(saat + WITA).slice(0, 10);

const mulaiHari = (saat: number) => Math.floor((saat + WITA) / HARI) * HARI - WITA;

/** The moment between two hours of its day to which a moment of the whole day corresponds. */
export function keAntaraJam(saat: number, [dari, sampai]: readonly [number, number]): number {
  const tengahMalam = mulaiHari(saat);
  return Math.floor(tengahMalam + dari * JAM + ((saat - tengahMalam) * (sampai - dari)) / 24);
}
export const keJamKerja = (saat: number) => keAntaraJam(saat, [8, 17]);

/** A moment in the working hours of a day so many days ago. Today's moments all lie before `sekarang`. */
export function saatKerja(sekarang: number, hariLalu: number, bagian: number): number {
  const tengahMalam = mulaiHari(sekarang) - hariLalu * HARI;
  const selesai = Math.min(tengahMalam + 17 * JAM, sekarang);
  const mulai = Math.max(tengahMalam, Math.min(tengahMalam + 8 * JAM, selesai - JAM));
  return Math.floor(mulai + (selesai - mulai) * bagian);
}

/** An answer with the time at which the phone has asked for it. It holds all that the server had accepted until then. */
export type Terbaca<Jawaban> = Jawaban & { dibaca: number };

export async function denganWaktuBaca<Jawaban extends object>(
  ambil: () => Promise<Jawaban>,
): Promise<Terbaca<Jawaban>> {
  const dibaca = Date.now();
  return { ...(await ambil()), dibaca };
}

import { gabungBagian } from '@/shared/api/daftar-jawaban';
import { isPlainObject } from '@/shared/util/json';
import { nextTask } from '@/shared/util/next-task';

const BARIS_PER_TUGAS = 1000;

/**
 * Reads an answer whose long list has this name. `baca` gets the answer once for each thousand of its rows, in a task of its
 * own: reading all of them at once would hold up the screen.
 */
export async function bacaDaftar<Nama extends string, Jawaban extends Record<Nama, readonly unknown[]>>(
  jawaban: unknown,
  nama: Nama,
  baca: (jawaban: unknown) => Jawaban,
): Promise<Jawaban> {
  const semua: unknown = isPlainObject(jawaban) ? jawaban[nama] : null;
  if (!isPlainObject(jawaban) || !Array.isArray(semua) || semua.length <= BARIS_PER_TUGAS) return baca(jawaban);
  const bagian: Jawaban[] = [];
  for (let awal = 0; awal < semua.length; awal += BARIS_PER_TUGAS) {
    await nextTask();
    bagian.push(baca({ ...jawaban, [nama]: semua.slice(awal, awal + BARIS_PER_TUGAS) }));
  }
  return { ...bagian[0]!, [nama]: gabungBagian(bagian.map((satu) => satu[nama])) };
}

/** Hashing a photo reads the whole file and may make it smaller: more than two at once would fill a cheap phone's memory. */
export const BATAS_PARALEL_FOTO = 2;

/**
 * Runs an asynchronous step over a list, so many at once. The results stand in the order of the items. After a failure no
 * further step begins; once the running ones have ended, it rejects with the first.
 */
export async function petaBerbatas<Item, Hasil>(
  items: readonly Item[],
  batas: number,
  langkah: (item: Item, index: number) => Promise<Hasil>,
): Promise<Hasil[]> {
  const hasil = new Array<Hasil>(items.length);
  const gagal: unknown[] = [];
  let berikut = 0;

  async function kerjakan(): Promise<void> {
    while (gagal.length === 0 && berikut < items.length) {
      const index = berikut++;
      try {
        hasil[index] = await langkah(items[index]!, index);
      } catch (failure) {
        gagal.push(failure);
      }
    }
  }

  const pekerja = Math.min(items.length, Math.max(1, Math.floor(batas)));
  await Promise.all(Array.from({ length: pekerja }, kerjakan));
  if (gagal.length > 0) throw gagal[0];
  return hasil;
}

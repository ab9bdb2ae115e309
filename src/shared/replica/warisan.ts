type Baris = Readonly<Record<string, unknown>>;

/**
 * The new answer of a statement, in which each row that hasn't changed is still the old object. So whoever works out
 * something for each row does it again for the changed ones only. When nothing has changed, it's the old list itself.
 */
export function denganBarisLama(lama: readonly object[], baru: readonly object[]): readonly object[] {
  const kolom = Object.keys(baru[0] ?? {});
  const sama = (a: Baris | undefined, b: Baris) => a !== undefined && kolom.every((nama) => a[nama] === b[nama]);
  const dulu = lama as readonly Baris[];
  let ke = 0;
  let berubah = lama.length !== baru.length;
  const hasil = (baru as readonly Baris[]).map((baris) => {
    if (sama(dulu[ke], baris)) return dulu[ke++]!;
    berubah = true;
    // One was removed before this one.
    if (sama(dulu[ke + 1], baris)) return dulu[(ke += 2) - 1]!;
    // The row is changed, or else new before the one that was here.
    if (dulu[ke]?.id === baris.id) ke += 1;
    return baris;
  });
  return berubah ? hasil : lama;
}

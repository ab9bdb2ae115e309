/** The rows of a statement's answer, and the JSON text that each of them came as. */
export interface BarisBerteks {
  baris: readonly object[];
  teks: readonly string[];
}

/**
 * The new answer of a statement, in which each row that hasn't changed is still the old object. So only the changed ones are
 * parsed, and whoever works out something for each row does it again for those only. When nothing has changed, it's the old
 * answer itself.
 */
export function denganBarisLama(lama: BarisBerteks, teks: readonly string[]): BarisBerteks {
  const dulu = lama.baris as readonly { id?: unknown }[];
  let ke = 0;
  let berubah = lama.teks.length !== teks.length;
  const baris = teks.map((satu) => {
    if (satu === lama.teks[ke]) return dulu[ke++]!;
    berubah = true;
    // One was removed before this one.
    if (satu === lama.teks[ke + 1]) return dulu[(ke += 2) - 1]!;
    const baru = JSON.parse(satu) as { id?: unknown };
    // The row is changed, or else new before the one that was here.
    if (dulu[ke]?.id === baru.id) ke += 1;
    return baru;
  });
  return berubah ? { baris, teks } : lama;
}

/** The rows of each key, in the order in which the keys first occur. */
export function bagiPer<Kunci, T>(rows: readonly T[], kunci: (row: T) => Kunci): Map<Kunci, T[]> {
  const bagian = new Map<Kunci, T[]>();
  for (const row of rows) {
    const miliknya = kunci(row);
    const ada = bagian.get(miliknya);
    if (ada) ada.push(row);
    else bagian.set(miliknya, [row]);
  }
  return bagian;
}

/** How many rows there are of each kind. */
export function hitungPer<T>(rows: readonly T[], kunci: (row: T) => string): Map<string, number> {
  return new Map([...bagiPer(rows, kunci)].map(([kind, milik]) => [kind, milik.length]));
}

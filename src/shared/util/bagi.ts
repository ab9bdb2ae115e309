/**
 * The items of each key, in the order in which the keys first occur. It is `Map.groupBy`, which the phone's engine
 * doesn't have.
 */
export function bagiPer<Kunci, Isi>(semua: readonly Isi[], kunci: (isi: Isi) => Kunci): Map<Kunci, [Isi, ...Isi[]]> {
  const bagian = new Map<Kunci, [Isi, ...Isi[]]>();
  for (const isi of semua) {
    const miliknya = kunci(isi);
    const ada = bagian.get(miliknya);
    if (ada) ada.push(isi);
    else bagian.set(miliknya, [isi]);
  }
  return bagian;
}

interface Ruang {
  lebar: number;
  barisMaks: number;
  ukur: (teks: string) => number;
}

/** Counts the characters that fit on a line together with `akhiran`. It is at least 1, so that breaking always ends. */
function yangMuat(teks: string, akhiran: string, { lebar, ukur }: Ruang): number {
  let [muat, lebih] = [1, teks.length + 1];
  while (lebih - muat > 1) {
    const tengah = Math.floor((muat + lebih) / 2);
    if (ukur(teks.slice(0, tengah) + akhiran) <= lebar) muat = tengah;
    else lebih = tengah;
  }
  return muat;
}

/** Breaks a text between words, and inside a word only when that fills a line. What is left over becomes "…". */
export function pecahBaris(teks: string, ruang: Ruang): string[] {
  if (!teks) return [];
  if (ruang.ukur(teks) <= ruang.lebar) return [teks];
  if (ruang.barisMaks === 1) return [`${teks.slice(0, yangMuat(teks, '…', ruang)).trimEnd()}…`];
  const muat = yangMuat(teks, '', ruang);
  const spasi = teks.lastIndexOf(' ', muat);
  const ujung = spasi > 0 ? spasi : muat;
  const sisa = pecahBaris(teks.slice(ujung).trimStart(), { ...ruang, barisMaks: ruang.barisMaks - 1 });
  return [teks.slice(0, ujung), ...sisa];
}

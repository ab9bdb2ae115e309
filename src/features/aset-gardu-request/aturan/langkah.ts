import { bacaAngkaUtuh } from '@/shared/util/angka';

const samakan = (teks: string) => teks.trim().toLowerCase();

/** The options as the buttons go through them: a list of numbers from the smallest on, any other as it is. */
export function urutanLangkah(options: readonly string[]): readonly string[] {
  const angka = options.map(bacaAngkaUtuh);
  if (options.length === 0 || angka.includes(null)) return options;
  return [...options].sort((a, b) => bacaAngkaUtuh(a)! - bacaAngkaUtuh(b)!);
}

/** The option next to a value, or null beyond either end. A number that isn't in the list lies between its neighbours. */
export function berikut(urutan: readonly string[], nilai: string, arah: 1 | -1): string | null {
  const awal = arah === 1 ? (urutan[0] ?? null) : null;
  const kini = samakan(nilai);
  if (!kini) return awal;
  const letak = urutan.findIndex((opsi) => samakan(opsi) === kini);
  if (letak >= 0) return urutan[letak + arah] ?? null;
  const angka = bacaAngkaUtuh(nilai);
  if (angka === null) return awal;
  const diArah = urutan.filter((opsi) => {
    const satu = bacaAngkaUtuh(opsi);
    return satu !== null && (arah === 1 ? satu > angka : satu < angka);
  });
  return (arah === 1 ? diArah[0] : diArah.at(-1)) ?? null;
}

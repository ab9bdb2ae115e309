const GRUP = /^\(.+\)$/;
const PARAMETER = /^\[.+\]$/;
const SISA = /^\[\.\.\..+\]$/;

/** Layouts and the router's special files, such as "+not-found", are no screens with an address. */
const BUKAN_LAYAR = /(^|\/)(_layout|\+[^/]+)\.[^/]+$/;

/** A group such as "(app)" arranges files, and is no part of an address. */
const segmen = (path: string) => path.split('/').filter((bagian) => bagian !== '' && !GRUP.test(bagian));

/** The routes that the files of the router's folder make: "./(app)/gardu/[id]/index.tsx" is "/gardu/[id]". */
export function ruteDariBerkas(berkas: readonly string[]): string[] {
  return berkas
    .filter((nama) => !BUKAN_LAYAR.test(nama))
    .map((nama) => nama.replace(/^\./, '').replace(/(\/index)?\.tsx?$/, ''))
    .map((path) => `/${segmen(path).join('/')}`);
}

/** The file of a route, and the layouts that it stands in. Empty when there is no such route. */
export function berkasDariRute(berkas: readonly string[], rute: string): string[] {
  const layar = berkas.find((nama) => ruteDariBerkas([nama])[0] === rute);
  if (!layar) return [];
  const menaungi = (nama: string) => nama.endsWith('/_layout.tsx') && layar.startsWith(nama.replace('_layout.tsx', ''));
  return [...berkas.filter(menaungi), layar];
}

/** Whether an address inside the app, with or without a query, fits a route. A parameter fits any one segment. */
export function cocokRute(rute: string, alamat: string): boolean {
  if (!/^\/(?![/\\])/.test(alamat)) return false;
  const diminta = segmen(alamat.replace(/[?#].*/s, ''));
  if (diminta.includes('..') || diminta.includes('.')) return false;

  const pola = segmen(rute);
  const panjangCocok = SISA.test(pola.at(-1) ?? '') ? diminta.length >= pola.length : diminta.length === pola.length;
  return panjangCocok && pola.every((bagian, urutan) => PARAMETER.test(bagian) || bagian === diminta[urutan]);
}

import * as v from 'valibot';

import { type BarisLaporan } from '../laporan/laporan';

export const hashSchema = v.pipe(v.string(), v.regex(/^[0-9a-f]{64}$/));

/** The groups that hold the one photo of a meter's reading. */
export const GRUP_FASA = /^(r|s|t|n|ff|fn)(_sebelum|_sesudah)?$/;

/** Records hold a photo as "/foto/…". This takes the server's own address and any query off again. */
export const alamatTersimpan = (alamat: string) => alamat.replace(/^https?:\/\/[^/]+/, '').replace(/\?.*/, '');

const medanKhusus = new Map([
  ['collage', 'collageUrl'],
  ['kondisi', 'fotoUrls'],
]);

/** The field in which a record holds a group: "r_sebelum" in `fotoRSebelumUrl`, "batang" in `fotoBatangUrls`. */
export function medanFoto(grup: string): string {
  const nama = grup.replace(/(?:^|[_:])(\w)/g, (_, huruf: string) => huruf.toUpperCase());
  return medanKhusus.get(grup) ?? `foto${nama}Url${GRUP_FASA.test(grup) ? '' : 's'}`;
}

export const daftarFoto = (baris: BarisLaporan, grup: string) => isiMedan({ baris, medan: medanFoto(grup) });

/** The field that holds a group's photos, in a record or in a part of it. A name that ends in "Urls" is a list. */
export interface Letak {
  baris: object;
  medan: string;
}

export function isiMedan({ baris, medan }: Letak): string[] {
  const isi = (baris as Record<string, string[] | string | null | undefined>)[medan];
  return typeof isi === 'string' ? [isi] : (isi ?? []);
}

export interface FotoBerlabel {
  url: string;
  grup: string;
  /** For people: "Sebelum 2", "Jurusan 1 · FN sesudah". */
  label: string;
}

export function fotoBerlabel(baris: BarisLaporan, semuaGrup: readonly string[], awalan?: string): FotoBerlabel[] {
  return semuaGrup.flatMap((grup) =>
    daftarFoto(baris, grup).map((url, ke, semua) => {
      const huruf = GRUP_FASA.test(grup) ? /^[a-z]+/ : /^[a-z]/;
      const nama = grup.replace(huruf, (awal) => awal.toUpperCase()).replace('_', ' ');
      const label = semua.length > 1 ? `${nama} ${ke + 1}` : nama;
      return { url, grup, label: awalan ? `${awalan} · ${label}` : label };
    }),
  );
}

import { urutkan } from '@/shared/util/urutan';

import { type KomponenGardu, masterUntukKomponen } from './komponen';
import { ingatPerDaftar } from './per-daftar';
import { type BarisDengan, kelompokkan, rapi, samakan, teksUnik } from './saring';

export type BarisPekerjaan = { readonly id: string } & BarisDengan<
  'kategori' | 'jenis' | 'item' | 'satuan' | 'tindakan'
>;
export type BarisMaterial = { readonly id: string } & BarisDengan<'kategori' | 'item' | 'satuan'>;
export type BarisTemuan = BarisDengan<'objek' | 'komponen' | 'kategori' | 'jenis' | 'prioritas'>;

export interface PekerjaanItemOption {
  id: string;
  item: string;
  satuan: string | null;
  tindakan: string | null;
}

export interface PekerjaanEntry {
  kategori: string;
  jenis: string;
  item: string;
  satuan: string | null;
  tindakan: readonly string[];
}

export interface MaterialItemOption {
  id: string;
  item: string;
  satuan: string | null;
}

export interface MaterialEntry extends MaterialItemOption {
  kategori: string;
}

export interface TemuanJenisEntry {
  kategori: string;
  jenis: string;
}

export type KlasifikasiTemuan = 'VEGETASI' | 'NON_VEGETASI';
export type ObjekTemuan = 'GARDU' | 'JARINGAN';

export const opsiItemPekerjaan = ingatPerDaftar((baris: readonly BarisPekerjaan[]): readonly PekerjaanItemOption[] =>
  baris
    .filter(({ item }) => rapi(item))
    .map(({ id, item, satuan = null, tindakan = null }) => ({ id, item: rapi(item), satuan, tindakan })),
);

/** Each work item once, with all its actions. */
export const bangunPekerjaanEntries = ingatPerDaftar((baris: readonly BarisPekerjaan[]): readonly PekerjaanEntry[] => {
  const lengkap = baris.filter(({ kategori, item }) => rapi(kategori) && rapi(item));
  const entries = kelompokkan(lengkap, ['kategori', 'jenis', 'item']).map((kelompok) => {
    const [{ kategori, jenis, item, satuan = null }] = kelompok;
    return {
      kategori: rapi(kategori),
      jenis: rapi(jenis),
      item: rapi(item),
      satuan: kelompok.find((satu) => satu.satuan)?.satuan ?? satuan,
      tindakan: teksUnik(kelompok, 'tindakan'),
    };
  });
  return urutkan(entries, ['kategori', 'jenis', 'item']);
});

export const opsiItemMaterial = ingatPerDaftar((baris: readonly BarisMaterial[]): readonly MaterialItemOption[] =>
  baris.filter(({ item }) => rapi(item)).map(({ id, item, satuan = null }) => ({ id, item: rapi(item), satuan })),
);

/** Lists each material once, with the values of its first row. */
export const bangunMaterialEntries = ingatPerDaftar((baris: readonly BarisMaterial[]): readonly MaterialEntry[] => {
  const lengkap = baris.filter(({ kategori, item }) => rapi(kategori) && rapi(item));
  const entries = kelompokkan(lengkap, ['kategori', 'item']).map(([{ id, kategori, item, satuan = null }]) => {
    return { id, kategori: rapi(kategori), item: rapi(item), satuan };
  });
  return urutkan(entries, ['kategori', 'item']);
});

/** The kinds of findings of a class and an object; all where these are left out. */
export const temuanUntuk = ingatPerDaftar(
  <Baris extends BarisTemuan>(
    baris: readonly Baris[],
    klasifikasi?: KlasifikasiTemuan | null,
    objek?: ObjekTemuan | null,
  ): readonly Baris[] =>
    baris.filter((satu) => {
      const vegetasi = samakan(satu.kategori) === 'vegetasi';
      const milik = String(satu.objek).toUpperCase() === 'GARDU' ? 'GARDU' : 'JARINGAN';
      return klasifikasi !== (vegetasi ? 'NON_VEGETASI' : 'VEGETASI') && (!objek || objek === milik);
    }),
);

/** Each kind of finding once, those that the component can have before the others. */
export const bangunTemuanEntries = ingatPerDaftar(
  (baris: readonly BarisTemuan[], komponen?: KomponenGardu | null): readonly TemuanJenisEntry[] => {
    const lengkap = baris.filter(({ kategori, jenis }) => rapi(kategori) && rapi(jenis));
    const pertama = kelompokkan(lengkap, ['kategori', 'jenis']).map(([satu]) => satu);
    const cocok = (satu: BarisTemuan) => !komponen || masterUntukKomponen(satu, komponen);
    const entries = (pilihan: readonly BarisTemuan[]) =>
      urutkan(
        pilihan.map(({ kategori, jenis }) => ({ kategori: rapi(kategori), jenis: rapi(jenis) })),
        ['kategori', 'jenis'],
      );
    return [...entries(pertama.filter(cocok)), ...entries(pertama.filter((satu) => !cocok(satu)))];
  },
);

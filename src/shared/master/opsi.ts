import {
  bangunMaterialEntries,
  bangunPekerjaanEntries,
  bangunTemuanEntries,
  type BarisPekerjaan,
  type KlasifikasiTemuan,
  type ObjekTemuan,
  opsiItemMaterial,
  opsiItemPekerjaan,
  temuanUntuk,
} from './aturan';
import { useMasterMaterial, useMasterPekerjaanGardu, useMasterPekerjaanJtm, useMasterTemuan } from './data';
import { useMasterDropdownOptions } from './dropdown';
import type { KomponenGardu } from './komponen';
import { barisSesuai, isiDaftar, opsiKolom, type Pilihan } from './saring';

// Each list stays the same one until the master data or an argument changes.

function buatOpsiPekerjaan(usePekerjaan: () => readonly BarisPekerjaan[]) {
  return {
    useKategori: () => opsiKolom(usePekerjaan(), 'kategori'),
    useJenis: (kategori?: Pilihan) => opsiKolom(barisSesuai(usePekerjaan(), { kategori }), 'jenis'),
    useTindakan: (kategori?: Pilihan, jenis?: Pilihan, item?: Pilihan) =>
      opsiKolom(barisSesuai(usePekerjaan(), { kategori, jenis, item }), 'tindakan'),
    /** An item comes once for each of its actions. */
    useItem: (kategori?: Pilihan, jenis?: Pilihan) =>
      opsiItemPekerjaan(barisSesuai(usePekerjaan(), { kategori, jenis })),
    useEntries: () => bangunPekerjaanEntries(usePekerjaan()),
  };
}

/** The lists that a form's work items are chosen from. */
export type KatalogPekerjaan = ReturnType<typeof buatOpsiPekerjaan>;

export const KATALOG_PEKERJAAN_GARDU = buatOpsiPekerjaan(() => isiDaftar(useMasterPekerjaanGardu().data?.pekerjaan));
export const KATALOG_PEKERJAAN_JTM = buatOpsiPekerjaan(() => isiDaftar(useMasterPekerjaanJtm().data?.pekerjaan));

export const {
  useKategori: usePekerjaanGarduKategoriOptions,
  useJenis: usePekerjaanGarduJenisOptions,
  useTindakan: usePekerjaanGarduTindakanOptions,
  useItem: usePekerjaanGarduItemOptions,
  useEntries: usePekerjaanGarduEntries,
} = KATALOG_PEKERJAAN_GARDU;

export const {
  useKategori: usePekerjaanJtmKategoriOptions,
  useJenis: usePekerjaanJtmJenisOptions,
  useTindakan: usePekerjaanJtmTindakanOptions,
  useItem: usePekerjaanJtmItemOptions,
  useEntries: usePekerjaanJtmEntries,
} = KATALOG_PEKERJAAN_JTM;

export const useBarisMaterial = () => isiDaftar(useMasterMaterial().data?.material);

export const useMaterialKategoriOptions = () => opsiKolom(useBarisMaterial(), 'kategori');
export const useMaterialItemOptions = (kategori?: Pilihan) =>
  opsiItemMaterial(barisSesuai(useBarisMaterial(), { kategori }));
export const useMaterialEntries = () => bangunMaterialEntries(useBarisMaterial());

const useTemuan = () => isiDaftar(useMasterTemuan().data?.temuan);

export const useTemuanJenisEntries = (
  klasifikasi?: KlasifikasiTemuan | null,
  objek?: ObjekTemuan | null,
  komponen?: KomponenGardu | null,
) => bangunTemuanEntries(temuanUntuk(useTemuan(), klasifikasi, objek), komponen);

/** @public The app itself doesn't call it. */
export const useTemuanKategoriOptions = (klasifikasi?: KlasifikasiTemuan | null, objek?: ObjekTemuan | null) =>
  opsiKolom(temuanUntuk(useTemuan(), klasifikasi, objek), 'kategori');

/** @public The app itself doesn't call it. */
export const useTemuanJenisOptions = (kategori?: Pilihan) => opsiKolom(barisSesuai(useTemuan(), { kategori }), 'jenis');

/**
 * The one kind of finding that has all of these; null where none or several do.
 * @public The app itself doesn't call it.
 */
export function useTemuanMasterRowMatch(dicari: { kategori?: Pilihan; jenis?: Pilihan; prioritas?: Pilihan }) {
  const { kategori, jenis, prioritas } = dicari;
  const cocok = barisSesuai(useTemuan(), { kategori, jenis, prioritas });
  return cocok.length === 1 ? cocok[0]! : null;
}

export const useTemuanPrioritasOptions = () => useMasterDropdownOptions('prioritas_temuan').options;

import type { DariRekaman } from '@/components/form/layar/use-muat-edit';
import type { GarduIsian } from '@/features/temuan/form/isian';
import { lengkapiTersimpan, newTemuanItemKey, type TemuanItemIsian } from '@/features/temuan/item';
import {
  isNewPhoto,
  mapPhotos,
  photosAt,
  storedPhoto,
  type FormPhoto,
  type NewPhoto,
  type WithPhotos,
} from '@/shared/form/photos';
import { itemOtomatisTier } from '@/shared/master/alat-ukur';
import { isJumlahValid } from '@/shared/util/angka';
import { toInstant } from '@/shared/util/wita';

import { MIN_HURUF_ALASAN } from '../aturan/mutasi';
import { alasanUkurBelum, kondisiDariNilai, type NilaiUkur, type UkurIsian } from '../aturan/nilai-ukur';
import { periksaLokasiSusulan, titikHasilSusulan, type HasilSusulan, type TitikSusulan } from '../aturan/susulan';
import { AMBANG_BAWAAN, GRUP_FOTO_ALAT, type AlatTier2, type AmbangTier2 } from '../aturan/ukur';
import type { HasilInspeksi, ItemHasil, KondisiHasil } from '../rekaman';
import { perluAlasan, temuanPengunci, type Sasaran } from './sasaran';
import { TANPA_TEMPAT, tiangTersedia, type TempatIsian } from './tempat';
import { TANPA_TITIK, tanpaTempat, titikDariSusulan, titikSusulan, type KeadaanTitik } from './titik';
import { fotoUkurTersimpan, nilaiUkur, ukurIsianDari, type TempatFotoUkur } from './ukur';

/** The places of the form's photos: the result's own, the evidence, and those of the instruments. */
export const TEMPAT_UKUR: TempatFotoUkur = GRUP_FOTO_ALAT;
export const MAKS_EVIDEN = 10;

export interface IsianHasil extends TempatIsian, WithPhotos {
  sasaran: Sasaran;
  titik: KeadaanTitik;
  /** The officer's choice on tier 1. On tier 2 the measurement decides. */
  kondisi: KondisiHasil | null;
  items: readonly TemuanItemIsian[];
  /** Those that the form began with. A correction is compared with them. */
  itemsAwal: readonly TemuanItemIsian[];
  catatan: string;
  alasan: string;
  ukur: UkurIsian;
  ambang: AmbangTier2;
  /** Only older results are about a substation. */
  objek: HasilInspeksi['objek'];
  gardu: GarduIsian | null;
}

const itemIsian = ({ masterTemuanId, kategori, jenis, prioritas, jumlah }: ItemHasil): TemuanItemIsian => ({
  key: newTemuanItemKey(),
  masterTemuanId,
  kategori,
  jenis: jenis ?? '',
  prioritas: prioritas ?? '',
  jumlah: jumlah === null ? '' : String(jumlah),
});

const garduTersimpan = ({ objek, asetGarduId, kodeGardu }: HasilInspeksi): GarduIsian | null =>
  objek === 'GARDU' && asetGarduId
    ? {
        id: asetGarduId,
        kodeGardu: kodeGardu || '—',
        ulp: null,
        penyulang: null,
        zona: null,
        alamat: null,
        latitude: null,
        longitude: null,
      }
    : null;

/** What a stored result lacks, or what only one kind of it has. */
type Kurang =
  | Exclude<keyof TempatIsian, 'segmenDipilih'>
  | 'sasaran'
  | 'titik'
  | 'itemsAwal'
  | 'alasan'
  | 'ukur'
  | 'ambang'
  | 'photos';
type IsianTersimpan = DariRekaman<IsianHasil, Kurang>;

function isianTersimpan(asal: HasilInspeksi): IsianTersimpan {
  // The server's own items follow the measurement, and nobody edits them.
  const milikServer = ({ kategori }: ItemHasil) => !!asal.pengukuran?.length && itemOtomatisTier(kategori);
  const items = asal.items.filter((item) => !milikServer(item));
  return {
    kondisi: asal.kondisi,
    items: items.map(itemIsian),
    catatan: asal.catatan ?? '',
    objek: garduTersimpan(asal) ? 'GARDU' : 'JARINGAN',
    gardu: garduTersimpan(asal),
    // Whatever the point says, a stored result stays where it is.
    segmenDipilih: true,
  };
}

/** A photo that the draft holds. It needs no stamp. */
const fotoDraf = (uri: string, diambilAt: string, ukuran?: HasilSusulan['fotoUkuran']): NewPhoto => ({
  key: uri,
  uri,
  width: ukuran?.width ?? 0,
  height: ukuran?.height ?? 0,
  source: 'gallery',
  stage: 'ready',
  stampedAt: toInstant(diambilAt).getTime() || 0,
});

function isianSusulan(asal: HasilSusulan): IsianTersimpan {
  const { fotoUri, evidenUris = [], diambilAt, fotoUkuran } = asal;
  return {
    ...isianTersimpan(asal),
    titik: { ...TANPA_TITIK, lokasi: titikDariSusulan(asal.titik) },
    photos: {
      foto: fotoUri ? [fotoDraf(fotoUri, diambilAt, fotoUkuran)] : [],
      eviden: evidenUris.map((uri) => fotoDraf(uri, diambilAt)),
    },
  };
}

type Koreksi = Extract<Sasaran, { jenis: 'koreksi' }>;

/** The stored measurements with their photos, be these at the server or on this phone. */
const ukurBerfoto = ({ asal, ukur }: Koreksi) =>
  asal.pengukuran?.map((entri) => ({ ...entri, fotoUrls: ukur?.foto[entri.alat] ?? entri.fotoUrls }));

function isianKoreksi(sasaran: Koreksi): IsianTersimpan {
  const { asal, eviden, hashFoto } = sasaran;
  const { latitude, longitude, fotoUrl, fotoUri, pengukuran } = asal;
  const alamatFoto = fotoUrl || fotoUri;
  const photos = {
    foto: alamatFoto ? [storedPhoto(alamatFoto, 0)] : [],
    eviden: eviden.alamat.map(storedPhoto),
    ...fotoUkurTersimpan(ukurBerfoto(sasaran), TEMPAT_UKUR),
  };
  return {
    ...isianTersimpan(asal),
    ...(latitude !== null &&
      longitude !== null && {
        titik: { ...TANPA_TITIK, lokasi: { latitude, longitude, accuracy: null, sumber: 'TERSIMPAN' } },
      }),
    ...(pengukuran?.length && { ukur: ukurIsianDari(pengukuran) }),
    photos: mapPhotos(photos, (foto) => ({ ...foto, hash: hashFoto[foto.uri] })),
  };
}

/** What the form begins with. */
export function isianAwal(sasaran: Sasaran): IsianHasil {
  const { alat } = sasaran;
  const isian: IsianHasil = {
    ...TANPA_TEMPAT,
    sasaran,
    titik: TANPA_TITIK,
    kondisi: null,
    items: [],
    itemsAwal: [],
    catatan: '',
    alasan: '',
    // A single instrument isn't offered for a choice.
    ukur: ukurIsianDari(null, alat.length === 1 ? alat : []),
    ambang: AMBANG_BAWAAN,
    objek: 'JARINGAN',
    gardu: null,
    photos: {},
    ...(sasaran.jenis === 'koreksi' && isianKoreksi(sasaran)),
    ...(sasaran.jenis === 'susulan' && sasaran.asal && isianSusulan(sasaran.asal)),
  };
  return { ...isian, itemsAwal: isian.items };
}

export const ukurTersimpan = ({ sasaran }: Pick<IsianHasil, 'sasaran'>) => sasaran.asal?.pengukuran ?? null;
export const berukur = ({ sasaran }: Pick<IsianHasil, 'sasaran'>): boolean => sasaran.tier === 2;
export const susulan = ({ sasaran }: Pick<IsianHasil, 'sasaran'>): boolean => sasaran.jenis === 'susulan';
/**
 * A late entry may have no photo, and that of another officer's point may still be on their phone. A new one, taken at a desk to
 * correct the point, would move it there.
 */
export const fotoOpsional = ({ sasaran: { jenis, asal } }: Pick<IsianHasil, 'sasaran'>): boolean =>
  jenis === 'susulan' || (jenis === 'koreksi' && !asal.fotoUrl && !asal.fotoUri);
/** The instruments of a stored measurement whose photos are missing in the same way. */
export function alatTanpaFoto({ sasaran }: Pick<IsianHasil, 'sasaran'>): AlatTier2[] {
  const tersimpan = sasaran.jenis === 'koreksi' ? ukurBerfoto(sasaran) : undefined;
  return (tersimpan ?? []).flatMap(({ alat, fotoUrls }) => (fotoUrls.length === 0 ? alat : []));
}
export const lokasiTerkunci = ({ sasaran }: Pick<IsianHasil, 'sasaran'>): boolean =>
  temuanPengunci(sasaran) !== undefined;

export const nilaiUkurHasil = (isian: IsianHasil): NilaiUkur => nilaiUkur(isian.ukur, isian, TEMPAT_UKUR);

/** On tier 2 the measurement decides. Null while nobody has. */
export const kondisiHasil = (isian: IsianHasil): KondisiHasil | null =>
  berukur(isian) ? kondisiDariNilai(nilaiUkurHasil(isian), isian.ambang, ukurTersimpan(isian)) : isian.kondisi;

export const fotoUtama = (isian: WithPhotos): FormPhoto | undefined => photosAt(isian, 'foto')[0];
export const fotoUtamaBaru = (isian: WithPhotos): NewPhoto | undefined => photosAt(isian, 'foto').find(isNewPhoto);

/**
 * Whether the result's photo was taken elsewhere and doesn't tell where: one from the gallery, or that of a correction, which may have
 * none. The phone's position is then the result's only if somebody says so.
 */
export function fotoDariTempatLain(isian: Pick<IsianHasil, 'sasaran' | 'photos'>): boolean {
  const foto = fotoUtama(isian);
  return foto ? !isNewPhoto(foto) || tanpaTempat(foto) : isian.sasaran.jenis === 'koreksi';
}

/** Where the result of a late entry is: at its pole, or else where its photo or the map says. */
export const titikAkhirSusulan = ({ tiang, titik }: IsianHasil): TitikSusulan | null =>
  titikHasilSusulan({ tiang, titik: titikSusulan(titik.lokasi) });

/** Takes over rows that the master data completed. That is no correction of the stored ones. */
export const lengkapiItems =
  (lengkap: readonly TemuanItemIsian[]) =>
  ({ items, itemsAwal }: IsianHasil): Pick<IsianHasil, 'items' | 'itemsAwal'> => ({
    items: lengkap,
    itemsAwal: lengkapiTersimpan(itemsAwal, { kini: items, lengkap }),
  });

export const terisi = ({ kategori }: TemuanItemIsian): boolean => kategori.trim() !== '';

export const jumlahItem = (isian: IsianHasil): number =>
  kondisiHasil(isian) === 'TEMUAN' ? isian.items.filter(terisi).length : 0;

function periksaItems(isian: IsianHasil): string | null {
  if (kondisiHasil(isian) !== 'TEMUAN') return null;
  const items = isian.items.filter(terisi);
  if (items.length === 0 && !berukur(isian)) return 'Item temuan wajib';
  return items.every(({ jumlah }) => isJumlahValid(jumlah)) ? null : 'Jumlah item wajib lebih dari 0';
}

const periksaGardu = ({ objek, gardu }: IsianHasil) => (objek === 'GARDU' && !gardu ? 'Gardu wajib' : null);
const periksaKondisi = (isian: IsianHasil) => (kondisiHasil(isian) ? null : 'Kondisi wajib');

function periksaLokasi(isian: IsianHasil): string | null {
  if (lokasiTerkunci(isian)) return null;
  if (!isian.titik.lokasi) return 'Lokasi wajib';
  if (!isian.segmen) return 'Segmen wajib';
  return tiangTersedia(isian) && !isian.tiang ? 'Tiang wajib' : null;
}

function periksaUkur(isian: IsianHasil): string | null {
  if (!berukur(isian)) return null;
  const { sasaran, ambang } = isian;
  const pilihan = { tanpaFoto: alatTanpaFoto(isian) };
  return alasanUkurBelum(nilaiUkurHasil(isian), sasaran.alat, ambang, ukurTersimpan(isian), pilihan);
}

function periksaAlasan({ sasaran, alasan }: IsianHasil): string | null {
  if (!perluAlasan(sasaran)) return null;
  const huruf = alasan.trim().length;
  if (sasaran.jenis === 'koreksi' && huruf === 0) return 'Alasan koreksi wajib';
  return huruf >= MIN_HURUF_ALASAN ? null : 'Alasan wajib (minimal 3 huruf)';
}

function periksaSusulan(isian: IsianHasil): string | null {
  if (!isian.segmen) return 'Segmen wajib';
  const titik = titikSusulan(isian.titik.lokasi);
  return (
    periksaLokasiSusulan({ tiangTersedia: tiangTersedia(isian), tiang: isian.tiang, titik }) ??
    periksaGardu(isian) ??
    periksaKondisi(isian) ??
    periksaItems(isian)
  );
}

/** The message of the first rule that fails, or null. */
export function periksaIsian(isian: IsianHasil): string | null {
  if (susulan(isian)) return periksaSusulan(isian);
  return (
    (fotoUtama(isian) || fotoOpsional(isian) ? null : 'Foto wajib') ??
    periksaLokasi(isian) ??
    periksaUkur(isian) ??
    periksaKondisi(isian) ??
    (lokasiTerkunci(isian) ? null : periksaGardu(isian)) ??
    periksaItems(isian) ??
    periksaAlasan(isian)
  );
}

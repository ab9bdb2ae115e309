import { bacaHalamanKatalog, bacaPerUlp } from '@/components/daftar/katalog';
import { objectAnswer, UNKNOWN_ANSWER } from '@/shared/api/http';
import { koordinatTerpakai } from '@/shared/geo/koordinat';
import type { PlainObject } from '@/shared/util/json';
import { anggotaSejenis, angkaLonggar, cacah, daftarDari, sebagaiTeks, teksLonggar } from '@/shared/util/nilai';

export const KATEGORI_TIANG = ['JTM', 'JTR'] as const;
export type KategoriTiang = (typeof KATEGORI_TIANG)[number];

const TEKS = [
  'jenis',
  'ukuranTiang',
  'up3',
  'up3Key',
  'ulp',
  'ulpKey',
  'ssotNumberEam',
  'assetNumberEam',
  'keterangan',
  'dibuat',
  'diperbarui',
] as const;
const ANGKA = ['jumlahTiang', 'jumlahSirkuit', 'latitude', 'longitude'] as const;

/** The last member is 1 for a pole that a line uses, and may be missing. */
export type TitikTiang = readonly [
  id: string,
  latitude: number,
  longitude: number,
  nomorTiang: string,
  kategori: string,
  ulp: string,
  dipakai?: number,
];

/** A point of the network at which one pole stands, or several. */
export type AsetTiang = NonNullable<ReturnType<typeof bacaTiang>>;
function bacaTiang(isi: PlainObject) {
  const id = sebagaiTeks(isi.id);
  if (id === '') return null;
  return {
    ...anggotaSejenis(isi, TEKS, teksLonggar),
    ...anggotaSejenis(isi, ANGKA, angkaLonggar),
    id,
    kodeTiang: sebagaiTeks(isi.kodeTiang),
    nomorTiang: sebagaiTeks(isi.nomorTiang),
    kategori: sebagaiTeks(isi.kategori),
    /** How many lines use it. Only rows of the list have it; a detail has the lines themselves. */
    jumlahSaluran: cacah(isi.jumlahSaluran),
  };
}

const bacaSaluran = ({ segmen, urutan, konstruksi }: PlainObject) => ({
  segmen: teksLonggar(segmen),
  /** The pole's place along the line; 0 where the line starts at another one's pole. */
  urutan: cacah(urutan),
  konstruksi: teksLonggar(konstruksi),
});

export type SaluranJtmTiang = ReturnType<typeof bacaSaluranJtm>;
const bacaSaluranJtm = (isi: PlainObject) => ({
  ...bacaSaluran(isi),
  ...anggotaSejenis(isi, ['penyulang', 'penyulangKey', 'zona', 'kategoriKonstruksi'], teksLonggar),
  /** The segment's id. */
  id: sebagaiTeks(isi.id),
});

export type SaluranJtrTiang = ReturnType<typeof bacaSaluranJtr>;
const bacaSaluranJtr = (isi: PlainObject) => ({
  ...bacaSaluran(isi),
  ...anggotaSejenis(isi, ['kodeGardu', 'jurusan'], teksLonggar),
});

export type DetailTiang = ReturnType<typeof bacaDetail>;

/** Fails for an answer without a pole. */
export function bacaDetail(jawaban: unknown) {
  const isi = objectAnswer(jawaban);
  const inti = bacaTiang(isi);
  if (!inti) throw new Error(UNKNOWN_ANSWER);
  return {
    ...inti,
    saluranJtm: daftarDari(isi.saluranJtm, bacaSaluranJtm),
    saluranJtr: daftarDari(isi.saluranJtr, bacaSaluranJtr),
  };
}

export const bacaHalaman = (jawaban: unknown, offsetDiminta: number) =>
  bacaHalamanKatalog(objectAnswer(jawaban), { offsetDiminta, daftar: 'tiang', baca: bacaTiang });

/** `total` counts points, each of which may have several poles; `batang` counts the poles. */
export type RingkasanTiang = ReturnType<typeof bacaRingkasan>;
export function bacaRingkasan(jawaban: unknown) {
  const isi = objectAnswer(jawaban);
  return {
    ...anggotaSejenis(isi, ['total', 'batang', 'jtm', 'jtr', 'tanpaKoordinat', 'belumDipakai'], cacah),
    perJenis: daftarDari(isi.perJenis, (satu) => ({ jenis: sebagaiTeks(satu.jenis), jumlah: cacah(satu.jumlah) })),
    perUlp: bacaPerUlp(isi.perUlp),
  };
}

const adalahTitik = (titik: unknown): titik is TitikTiang =>
  Array.isArray(titik) && typeof titik[0] === 'string' && koordinatTerpakai(titik[1], titik[2]);

export type JawabanTitik = ReturnType<typeof bacaTitik>;
export function bacaTitik(jawaban: unknown) {
  const { total, count, titik } = objectAnswer(jawaban);
  return {
    /** How many match; an answer may have fewer. */
    total: cacah(total),
    count: cacah(count),
    titik: Array.isArray(titik) ? titik.filter(adalahTitik) : [],
  };
}

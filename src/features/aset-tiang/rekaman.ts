import { bacaHalamanKatalog, bacaPerUlp, type JumlahUlp } from '@/components/daftar/katalog';
import { objectAnswer } from '@/shared/api/http';
import { koordinatTerpakai } from '@/shared/geo/koordinat';
import type { PlainObject } from '@/shared/util/json';
import { anggotaSejenis, angkaLonggar, daftarDari, sebagaiTeks, teksLonggar } from '@/shared/util/nilai';

type Teks = string | null;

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

/** A point of the network at which one pole stands, or several. */
export interface AsetTiang extends Record<(typeof TEKS)[number], Teks>, Record<(typeof ANGKA)[number], number | null> {
  id: string;
  kodeTiang: string;
  nomorTiang: string;
  kategori: string;
  /** How many lines use it. Only rows of the list have it; a detail has the lines themselves. */
  jumlahSaluran: number;
}

interface SaluranTiang {
  segmen: Teks;
  /** Its place along the line; 0 where the line starts at another one's pole. */
  urutan: number;
  konstruksi: Teks;
}

export interface SaluranJtmTiang extends SaluranTiang {
  /** The segment's id. */
  id: string;
  penyulang: Teks;
  penyulangKey: Teks;
  zona: Teks;
  kategoriKonstruksi: Teks;
}

export interface SaluranJtrTiang extends SaluranTiang {
  kodeGardu: Teks;
  jurusan: Teks;
}

export interface DetailTiang extends AsetTiang {
  saluranJtm: SaluranJtmTiang[];
  saluranJtr: SaluranJtrTiang[];
}

export interface RingkasanTiang {
  /** Points, of which each may have several poles. */
  total: number;
  batang: number;
  jtm: number;
  jtr: number;
  tanpaKoordinat: number;
  belumDipakai: number;
  perJenis: { jenis: string; jumlah: number }[];
  perUlp: JumlahUlp[];
}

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

export interface JawabanTitik {
  /** How many match; an answer may have fewer. */
  total: number;
  count: number;
  titik: TitikTiang[];
}

function bacaTiang(isi: PlainObject): AsetTiang | null {
  const id = sebagaiTeks(isi.id);
  if (id === '') return null;
  return {
    ...anggotaSejenis(isi, TEKS, teksLonggar),
    ...anggotaSejenis(isi, ANGKA, angkaLonggar),
    id,
    kodeTiang: sebagaiTeks(isi.kodeTiang),
    nomorTiang: sebagaiTeks(isi.nomorTiang),
    kategori: sebagaiTeks(isi.kategori),
    jumlahSaluran: angkaLonggar(isi.jumlahSaluran) ?? 0,
  };
}

const bacaSaluran = ({ segmen, urutan, konstruksi }: PlainObject): SaluranTiang => ({
  segmen: teksLonggar(segmen),
  urutan: angkaLonggar(urutan) ?? 0,
  konstruksi: teksLonggar(konstruksi),
});

/** Null for an answer without a pole. */
export function bacaDetail(jawaban: unknown): DetailTiang | null {
  const isi = objectAnswer(jawaban);
  const inti = bacaTiang(isi);
  return (
    inti && {
      ...inti,
      saluranJtm: daftarDari(isi.saluranJtm, (satu) => ({
        ...bacaSaluran(satu),
        ...anggotaSejenis(satu, ['penyulang', 'penyulangKey', 'zona', 'kategoriKonstruksi'], teksLonggar),
        id: sebagaiTeks(satu.id),
      })),
      saluranJtr: daftarDari(isi.saluranJtr, (satu) => ({
        ...bacaSaluran(satu),
        ...anggotaSejenis(satu, ['kodeGardu', 'jurusan'], teksLonggar),
      })),
    }
  );
}

export const bacaHalaman = (jawaban: unknown, offsetDiminta: number) =>
  bacaHalamanKatalog(objectAnswer(jawaban), { offsetDiminta, daftar: 'tiang', baca: bacaTiang });

export function bacaRingkasan(jawaban: unknown): RingkasanTiang {
  const isi = objectAnswer(jawaban);
  const jumlah = (nilai: unknown) => angkaLonggar(nilai) ?? 0;
  return {
    ...anggotaSejenis(isi, ['total', 'batang', 'jtm', 'jtr', 'tanpaKoordinat', 'belumDipakai'], jumlah),
    perJenis: daftarDari(isi.perJenis, (satu) => ({ jenis: sebagaiTeks(satu.jenis), jumlah: jumlah(satu.jumlah) })),
    perUlp: bacaPerUlp(isi.perUlp),
  };
}

const adalahTitik = (titik: unknown): titik is TitikTiang =>
  Array.isArray(titik) && typeof titik[0] === 'string' && koordinatTerpakai(titik[1], titik[2]);

export function bacaTitik(jawaban: unknown): JawabanTitik {
  const { total, count, titik } = objectAnswer(jawaban);
  return {
    total: angkaLonggar(total) ?? 0,
    count: angkaLonggar(count) ?? 0,
    titik: Array.isArray(titik) ? titik.filter(adalahTitik) : [],
  };
}

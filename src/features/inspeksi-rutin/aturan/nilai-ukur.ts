import type { PickedPhoto } from '@/shared/foto/picked-photo';

import { MIN_HURUF_ALASAN } from './mutasi';
import {
  angkaAlat,
  BATAS_DB,
  BATAS_SUHU_C,
  hitungTingkat,
  koma,
  LABEL_ALAT,
  LABEL_FOTO_ALAT,
  MAKS_FOTO_ALAT,
  MIN_FOTO_ALAT,
  rapikanAlat,
  tingkatTerburuk,
  type AlatTier2,
  type AngkaAlat,
  type AmbangTier2,
  type PengukuranTier2,
  type TingkatUkur,
  type UkurKirim,
  type SebagianAlat,
} from './ukur';

/** The master list that has the measuring points, and the points to offer while it is empty. */
export const NAMA_DROPDOWN_TITIK_UKUR = 'titik_ukur_tier2';
export const TITIK_UKUR_BAWAAN: readonly string[] = [
  'Klem / konektor',
  'Isolator',
  'FCO',
  'Terminal trafo',
  'PHB-TR',
  'NH fuse',
  'Kubikel',
  'Terminasi kabel',
];
/** The point that is typed in a field of its own. */
export const TITIK_LAINNYA = 'Lainnya';

/** What is typed and chosen for a measurement. Corrections are there for both instruments, whichever are selected. */
export interface UkurIsian {
  alat: readonly AlatTier2[];
  titikUkur: string;
  /** The measuring point, when `titikUkur` is "Lainnya". */
  titikLain: string;
  suhuTitik: string;
  nilaiDb: string;
  koreksi: Readonly<Record<AlatTier2, { tingkatManual: TingkatUkur | ''; alasanKoreksi: string }>>;
}

/** The measurement with the photos of both instruments. */
export interface NilaiUkur extends UkurIsian {
  /** Addresses of the photos that the record already has. */
  fotoLama: Readonly<Record<AlatTier2, readonly string[]>>;
  fotoBaru: Readonly<Record<AlatTier2, readonly PickedPhoto[]>>;
}

/** The measurements of the record that is being corrected. */
type Tersimpan = readonly PengukuranTier2[] | null | undefined;

/**
 * The number of a typed text, or null unless the whole text is one. A measurement must not be guessed, so "1,5,0" and
 * "12x" are no numbers here.
 */
export function bacaAngkaUkur(teks: string): number | null {
  const rapi = teks.trim().replaceAll('−', '-').replace(',', '.');
  const nilai = /^-?(\d+\.?\d*|\.\d+)$/.test(rapi) ? Number(rapi) : NaN;
  return Number.isFinite(nilai) ? nilai : null;
}

export function nilaiUkurKosong(alat: readonly string[] = []): NilaiUkur {
  return {
    alat: rapikanAlat(alat),
    titikUkur: '',
    titikLain: '',
    suhuTitik: '',
    nilaiDb: '',
    koreksi: { THERMOVISION: { tingkatManual: '', alasanKoreksi: '' }, PD: { tingkatManual: '', alasanKoreksi: '' } },
    fotoLama: { THERMOVISION: [], PD: [] },
    fotoBaru: { THERMOVISION: [], PD: [] },
  };
}

/** The form for stored measurements, or an empty one with these instruments. */
export function nilaiUkurDari(tersimpan: Tersimpan, alat: readonly string[] = []): NilaiUkur {
  if (!tersimpan?.length) return nilaiUkurKosong(alat);
  const kosong = nilaiUkurKosong(tersimpan.map((entri) => entri.alat));
  return tersimpan.reduce<NilaiUkur>(
    (nilai, entri) => {
      const koreksi = { tingkatManual: entri.tingkatManual ?? ('' as const), alasanKoreksi: entri.alasanKoreksi ?? '' };
      return {
        ...nilai,
        [entri.alat === 'THERMOVISION' ? 'suhuTitik' : 'nilaiDb']: koma(angkaAlat(entri)),
        koreksi: { ...nilai.koreksi, [entri.alat]: koreksi },
        fotoLama: { ...nilai.fotoLama, [entri.alat]: [...entri.fotoUrls] },
      };
    },
    { ...kosong, titikUkur: tersimpan[0]!.titikUkur },
  );
}

export const titikUkurEfektif = ({ titikUkur, titikLain }: UkurIsian): string =>
  (titikUkur === TITIK_LAINNYA ? titikLain : titikUkur).trim();

/** The measuring points to choose from. The present one stays among them after it has left the master list. */
export function opsiTitikUkur(opsi: readonly string[], titik: string): string[] {
  const rapi = opsi.map((satu) => satu.trim()).filter((satu) => satu.toLowerCase() !== TITIK_LAINNYA.toLowerCase());
  return [...new Set([...rapi, titik, TITIK_LAINNYA])].filter(Boolean);
}

const bacaAlat = (nilai: UkurIsian, alat: AlatTier2) =>
  bacaAngkaUkur(alat === 'THERMOVISION' ? nilai.suhuTitik : nilai.nilaiDb);

const denganAngka = (alat: AlatTier2, angka: number) =>
  alat === 'THERMOVISION' ? { alat, suhuTitikC: angka } : { alat, nilaiDb: angka };

/** The automatic level. The server's own holds for as long as the value is the one that it graded. */
export function otomatisAlat(entri: AngkaAlat, ambang: AmbangTier2, tersimpan?: Tersimpan): TingkatUkur {
  const lama = tersimpan?.find((satu) => satu.alat === entri.alat && angkaAlat(satu) === angkaAlat(entri));
  return lama?.tingkatOtomatis ?? hitungTingkat(entri, ambang);
}

export interface TingkatAlat {
  alat: AlatTier2;
  otomatis: TingkatUkur;
  berlaku: TingkatUkur;
}

/** Null while the instrument's number can't be read. */
export function tingkatAlat(
  nilai: UkurIsian,
  alat: AlatTier2,
  ambang: AmbangTier2,
  tersimpan?: Tersimpan,
): TingkatAlat | null {
  const angka = bacaAlat(nilai, alat);
  if (angka === null) return null;
  const otomatis = otomatisAlat(denganAngka(alat, angka), ambang, tersimpan);
  return { alat, otomatis, berlaku: nilai.koreksi[alat].tingkatManual || otomatis };
}

/** The levels of all selected instruments. Null while one of them lacks its number. */
export function tingkatNilai(
  nilai: UkurIsian,
  ambang: AmbangTier2,
  tersimpan?: Tersimpan,
): { per: TingkatAlat[]; terburuk: TingkatUkur } | null {
  const alat = rapikanAlat(nilai.alat);
  const per = alat.flatMap((satu) => tingkatAlat(nilai, satu, ambang, tersimpan) ?? []);
  if (alat.length === 0 || per.length < alat.length) return null;
  return { per, terburuk: tingkatTerburuk(per.map(({ berlaku }) => berlaku)) };
}

export function kondisiDariNilai(
  nilai: UkurIsian,
  ambang: AmbangTier2,
  tersimpan?: Tersimpan,
): 'BAIK' | 'TEMUAN' | null {
  const tingkat = tingkatNilai(nilai, ambang, tersimpan);
  return tingkat && (tingkat.terburuk === 'NORMAL' ? 'BAIK' : 'TEMUAN');
}

/** What the form sends. It is null while a number or the point is missing; `alasanUkurBelum` tells about the rest. */
export function ukurDariNilai(nilai: UkurIsian, ambang: AmbangTier2, tersimpan?: Tersimpan): UkurKirim[] | null {
  const alat = rapikanAlat(nilai.alat);
  const titikUkur = titikUkurEfektif(nilai);
  const entri = alat.flatMap((satu): UkurKirim[] => {
    const angka = bacaAlat(nilai, satu);
    if (angka === null) return [];
    const isi = denganAngka(satu, angka);
    const { tingkatManual, alasanKoreksi } = nilai.koreksi[satu];
    const dikoreksi = tingkatManual && tingkatManual !== otomatisAlat(isi, ambang, tersimpan);
    return [{ ...isi, titikUkur, ...(dikoreksi && { tingkatManual, alasanKoreksi: alasanKoreksi.trim() || null }) }];
  });
  return titikUkur && alat.length > 0 && entri.length === alat.length ? entri : null;
}

/** The phone's copy of what was sent, in a correction of these stored measurements. The caller adds the photos' addresses. */
export function pengukuranLokal(
  daftar: readonly UkurKirim[],
  ambang: AmbangTier2,
  tersimpan?: Tersimpan,
): PengukuranTier2[] {
  return daftar.map((entri) => {
    const tingkatOtomatis = otomatisAlat(entri, ambang, tersimpan);
    const tingkatManual = entri.tingkatManual && entri.tingkatManual !== tingkatOtomatis ? entri.tingkatManual : null;
    const alasanKoreksi = (tingkatManual && entri.alasanKoreksi?.trim()) || null;
    const tingkat = tingkatManual ?? tingkatOtomatis;
    return { ...entri, tingkatManual, alasanKoreksi, tingkatOtomatis, tingkat, fotoUrls: [] };
  });
}

export const jumlahFotoAlat = ({ fotoLama, fotoBaru }: NilaiUkur, alat: AlatTier2): number =>
  fotoLama[alat].length + fotoBaru[alat].length;

/** The new photos of the selected instruments. Those of an instrument that was deselected are never sent. */
export const fotoBaruTerpilih = ({ alat, fotoBaru }: NilaiUkur): SebagianAlat<PickedPhoto[]> =>
  Object.fromEntries(rapikanAlat(alat).map((satu) => [satu, [...fotoBaru[satu]]]));

const diLuar = (angka: number, { min, maks }: { min: number; maks: number }) => angka < min || angka > maks;

function alasanAngka(nilai: UkurIsian, alat: AlatTier2): string | null {
  const angka = bacaAlat(nilai, alat);
  if (alat === 'THERMOVISION') {
    if (angka === null) return 'isi suhu titik';
    return diLuar(angka, BATAS_SUHU_C) ? 'Suhu di luar −50…1500 °C' : null;
  }
  if (angka === null) return 'isi nilai ultrasonik (dBµV)';
  return diLuar(angka, BATAS_DB) ? 'Nilai ultrasonik di luar −50…200 dBµV' : null;
}

interface FotoDiminta {
  wajibFoto?: boolean;
  /** Instruments that need no photo all the same. */
  tanpaFoto?: readonly AlatTier2[];
}

/** What is still missing before the form can be saved, for a sentence that begins with its subject and a colon. */
export function alasanUkurBelum(
  nilai: NilaiUkur,
  diizinkan: readonly string[],
  ambang: AmbangTier2,
  tersimpan?: Tersimpan,
  { wajibFoto = true, tanpaFoto = [] }: FotoDiminta = {},
): string | null {
  const dipilih = rapikanAlat(nilai.alat);
  if (dipilih.length === 0) return 'pilih alat ukur';
  const asing = dipilih.find((alat) => !diizinkan.includes(alat));
  if (asing) return `${LABEL_ALAT[asing]} tidak dipilih untuk patroli ini`;
  if (!titikUkurEfektif(nilai)) return 'isi titik ukur';

  for (const alat of dipilih) {
    const alasan = alasanAngka(nilai, alat);
    if (alasan) return alasan;
  }
  const tanpaAlasan = dipilih.find((alat) => {
    const { tingkatManual, alasanKoreksi } = nilai.koreksi[alat];
    const dikoreksi = tingkatManual && tingkatManual !== tingkatAlat(nilai, alat, ambang, tersimpan)?.otomatis;
    return dikoreksi && alasanKoreksi.trim().length < MIN_HURUF_ALASAN;
  });
  if (tanpaAlasan) return `isi alasan koreksi tingkat ${LABEL_ALAT[tanpaAlasan]}`;

  const kurang = (alat: AlatTier2) => jumlahFotoAlat(nilai, alat) < MIN_FOTO_ALAT && !tanpaFoto.includes(alat);
  const kurangFoto = wajibFoto && dipilih.find(kurang);
  if (kurangFoto) return `tambahkan ${LABEL_FOTO_ALAT[kurangFoto].toLowerCase()} (minimal ${MIN_FOTO_ALAT})`;
  const lebihFoto = dipilih.find((alat) => jumlahFotoAlat(nilai, alat) > MAKS_FOTO_ALAT);
  return lebihFoto ? `${LABEL_FOTO_ALAT[lebihFoto].toLowerCase()} paling banyak ${MAKS_FOTO_ALAT}` : null;
}

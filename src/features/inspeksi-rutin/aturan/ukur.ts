import { NAMA_ALAT_UKUR } from '@/shared/master/alat-ukur';
import { isPlainObject, type PlainObject } from '@/shared/util/json';
import { teksAtauKosong, teksAtauNull } from '@/shared/util/nilai';

/** The measuring instruments of a tier-2 patrol. Every list of instruments is in this order. */
export const ALAT_TIER2 = ['THERMOVISION', 'PD'] as const;
export type AlatTier2 = (typeof ALAT_TIER2)[number];

/** From harmless to worst. Every level above the first makes the measured object a finding. */
export const TINGKAT_UKUR = ['NORMAL', 'WASPADA', 'KRITIS'] as const;
export type TingkatUkur = (typeof TINGKAT_UKUR)[number];

type PerAlat<Nilai> = Readonly<Record<AlatTier2, Nilai>>;
/** By instrument, of those that were used. */
export type SebagianAlat<Nilai> = Partial<Record<AlatTier2, Nilai>>;
type PerTingkat<Nilai> = Readonly<Record<TingkatUkur, Nilai>>;

export const LABEL_ALAT: PerAlat<string> = NAMA_ALAT_UKUR;
export const LABEL_ALAT_PENDEK: PerAlat<string> = { THERMOVISION: 'Thermo', PD: 'PD' };
export const SATUAN_ALAT: PerAlat<string> = { THERMOVISION: '°C', PD: 'dBµV' };
export const LABEL_FOTO_ALAT: PerAlat<string> = { THERMOVISION: 'Foto termal', PD: 'Foto layar alat PD' };
/** What the photo queue calls the photos of each instrument. */
export const GRUP_FOTO_ALAT = { THERMOVISION: 'termal', PD: 'pd' } as const satisfies PerAlat<string>;

export const LABEL_TINGKAT: PerTingkat<string> = { NORMAL: 'Normal', WASPADA: 'Waspada', KRITIS: 'Kritis' };

/** A value at or above a threshold has that level. */
export interface AmbangTier2 {
  termoWaspadaC: number;
  termoKritisC: number;
  pdWaspadaDb: number;
  pdKritisDb: number;
}

/** For a phone that has never got the server's thresholds. */
export const AMBANG_BAWAAN: AmbangTier2 = { termoWaspadaC: 60, termoKritisC: 80, pdWaspadaDb: 1, pdKritisDb: 7 };

export const BATAS_SUHU_C = { min: -50, maks: 1500 } as const;
export const BATAS_DB = { min: -50, maks: 200 } as const;

/** Photos of each selected instrument, stored and new ones together. */
export const MIN_FOTO_ALAT = 1;
export const MAKS_FOTO_ALAT = 5;

/** What an instrument has read. */
export type AngkaAlat = { alat: 'THERMOVISION'; suhuTitikC: number } | { alat: 'PD'; nilaiDb: number };

/** What one instrument read at a point, as it goes to the server. */
export type UkurKirim = AngkaAlat & {
  titikUkur: string;
  /** The officer's own level. Absent while the automatic one holds. */
  tingkatManual?: TingkatUkur;
  alasanKoreksi?: string | null;
};

/** What one instrument read at a point, as a record holds it. */
export type PengukuranTier2 = AngkaAlat & {
  /** May be empty in an older record. */
  titikUkur: string;
  tingkatManual: TingkatUkur | null;
  alasanKoreksi: string | null;
  tingkatOtomatis: TingkatUkur;
  /** The level that applies: the officer's, or else the automatic one. */
  tingkat: TingkatUkur;
  fotoUrls: readonly string[];
};

/** The number that the instrument showed. */
export const angkaAlat = (entri: AngkaAlat): number =>
  entri.alat === 'THERMOVISION' ? entri.suhuTitikC : entri.nilaiDb;

export function hitungTingkat(entri: AngkaAlat, ambang: AmbangTier2): TingkatUkur {
  const [waspada, kritis] = batasAlat(entri.alat, ambang);
  const nilai = angkaAlat(entri);
  if (nilai >= kritis) return 'KRITIS';
  return nilai >= waspada ? 'WASPADA' : 'NORMAL';
}

/** From which values on a reading is Waspada, and Kritis. */
export const batasAlat = (alat: AlatTier2, ambang: AmbangTier2): [waspada: number, kritis: number] =>
  alat === 'THERMOVISION' ? [ambang.termoWaspadaC, ambang.termoKritisC] : [ambang.pdWaspadaDb, ambang.pdKritisDb];

/** @public The app itself doesn't call it. */
export function tingkatBerlaku(
  entri: AngkaAlat & { tingkatManual?: TingkatUkur | null },
  ambang: AmbangTier2,
): TingkatUkur {
  return entri.tingkatManual ?? hitungTingkat(entri, ambang);
}

export function tingkatTerburuk(daftar: readonly TingkatUkur[]): TingkatUkur {
  return (['KRITIS', 'WASPADA'] as const).find((tingkat) => daftar.includes(tingkat)) ?? 'NORMAL';
}

/** 12.5 as "12,5". Thousands aren't grouped. */
export const koma = (nilai: number | string): string => String(nilai).replace('.', ',');

/** "72,5 °C". */
export const angkaUkur = (entri: AngkaAlat): string => `${koma(angkaAlat(entri))} ${SATUAN_ALAT[entri.alat]}`;

/** "Waspada ≥ 60 °C · Kritis ≥ 80 °C". */
export function teksAmbang(alat: AlatTier2, ambang: AmbangTier2): string {
  const [waspada, kritis] = batasAlat(alat, ambang).map((batas) => `≥ ${koma(batas)} ${SATUAN_ALAT[alat]}`);
  return `Waspada ${waspada} · Kritis ${kritis}`;
}

/**
 * "Isolator: Thermovision 72,5 °C (Waspada); Partial Discharge 3 dBµV (Waspada)".
 * @public The app itself doesn't call it.
 */
export function ringkasPengukuran(daftar: readonly PengukuranTier2[]): string {
  const titik = daftar[0]?.titikUkur;
  const isi = daftar.map((entri) => `${LABEL_ALAT[entri.alat]} ${angkaUkur(entri)} (${LABEL_TINGKAT[entri.tingkat]})`);
  return (titik ? `${titik}: ` : '') + isi.join('; ');
}

export const tierDari = (nilai: unknown): 1 | 2 => (nilai === 2 || nilai === '2' ? 2 : 1);

/** The known instruments of a list, each once. */
export const rapikanAlat = (daftar: readonly string[] | null | undefined): AlatTier2[] =>
  ALAT_TIER2.filter((alat) => daftar?.includes(alat));

/** The known instruments in a value of any kind, in any letter case. */
export const alatDari = (nilai: unknown): AlatTier2[] =>
  rapikanAlat(Array.isArray(nilai) ? nilai.map((satu) => String(satu).toUpperCase()) : null);

/** "Tier 1 · Visual", or "Tier 2 · Thermovision, Partial Discharge". */
export function labelTier(tier: 1 | 2, alat?: readonly string[] | null): string {
  if (tier !== 2) return 'Tier 1 · Visual';
  const label = (alat ?? []).map((satu) => LABEL_ALAT[satu as AlatTier2] ?? satu);
  return `Tier 2 · ${label.join(', ') || 'Peralatan'}`;
}

const tingkatDari = (nilai: unknown): TingkatUkur | null => TINGKAT_UKUR.find((tingkat) => tingkat === nilai) ?? null;

function bacaAngkaAlat({ alat, suhuTitikC, nilaiDb }: PlainObject): AngkaAlat | null {
  if (alat === 'THERMOVISION' && typeof suhuTitikC === 'number') return { alat, suhuTitikC };
  return alat === 'PD' && typeof nilaiDb === 'number' ? { alat, nilaiDb } : null;
}

function bacaSatu(entri: unknown): PengukuranTier2[] {
  if (!isPlainObject(entri)) return [];
  const angka = bacaAngkaAlat(entri);
  const tingkat = tingkatDari(entri.tingkat);
  if (!angka || !tingkat) return [];
  // Older records have one photo in a field of its own.
  const foto: unknown[] = Array.isArray(entri.fotoUrls) ? entri.fotoUrls : [entri.fotoTermalUrl];
  const isi = {
    titikUkur: teksAtauKosong(entri.titikUkur),
    tingkatManual: tingkatDari(entri.tingkatManual),
    alasanKoreksi: teksAtauNull(entri.alasanKoreksi),
    tingkatOtomatis: tingkatDari(entri.tingkatOtomatis) ?? tingkat,
    tingkat,
    fotoUrls: foto.filter((satu): satu is string => typeof satu === 'string' && satu !== ''),
  };
  return [{ ...angka, ...isi }];
}

/** The valid measurements of a record from the server or the phone's storage. Null when there is none. */
export function bacaPengukuran(nilai: unknown): PengukuranTier2[] | null {
  const entri = [nilai].flat().flatMap(bacaSatu);
  return entri.length > 0 ? entri : null;
}

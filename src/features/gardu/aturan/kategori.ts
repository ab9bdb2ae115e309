import { WARNA_KELAS } from '../warna';
import {
  bebanPuncakPerGardu,
  isSatuFasa,
  kunciKodeGardu,
  puncakGardu,
  type BarisUkur,
  type BebanBaris,
  type GarduUkur,
  type PuncakPerGardu,
} from './beban';

/** The class of a substation without a usable measurement. */
export const BELUM_TERUKUR = 'BELUM_TERUKUR';

/** Unbalance is judged only with three phases. */
export const SATU_FASA = 'SATU_FASA';

// Each scale lists its classes in the order of its chart.
export const SKALA_BEBAN = {
  super: { kode: 'SUPER_OVERLOAD', label: 'Super Overload', hint: '> 100%', color: WARNA_KELAS.terburuk },
  over: { kode: 'OVERLOAD', label: 'Overload', hint: '80 – 100%', color: WARNA_KELAS.waspada },
  normal: { kode: 'NORMAL', label: 'Normal', hint: '30 – 80%', color: WARNA_KELAS.normal },
  under: { kode: 'UNDERLOAD', label: 'Underload', hint: '< 30%', color: WARNA_KELAS.ringan },
} as const;

export const SKALA_TEGANGAN = {
  drop: { kode: 'DROP', label: 'Drop', hint: '< −10%', color: WARNA_KELAS.terburuk },
  normal: { kode: 'NORMAL', label: 'Normal', hint: '−10% s/d +5%', color: WARNA_KELAS.normal },
  over: { kode: 'OVER', label: 'Over', hint: '> +5%', color: WARNA_KELAS.waspada },
} as const;

export const SKALA_UNBALANCE = {
  unbalance: { kode: 'UNBALANCE', label: 'Unbalance', hint: '> 20%', color: WARNA_KELAS.terburuk },
  warning: { kode: 'WARNING', label: 'Warning', hint: '10 – 20%', color: WARNA_KELAS.waspada },
  normal: { kode: 'NORMAL', label: 'Normal', hint: '≤ 10%', color: WARNA_KELAS.normal },
} as const;

export type KunciBeban = keyof typeof SKALA_BEBAN;
export type KunciTegangan = keyof typeof SKALA_TEGANGAN;
export type KunciUnbalance = keyof typeof SKALA_UNBALANCE;

export function kategoriBeban(pctLoad: number): KunciBeban {
  if (pctLoad > 100) return 'super';
  if (pctLoad > 80) return 'over';
  return pctLoad > 30 ? 'normal' : 'under';
}

export function kategoriTegangan(pctDeviasi: number): KunciTegangan {
  if (pctDeviasi < -10) return 'drop';
  return pctDeviasi > 5 ? 'over' : 'normal';
}

export const AMBANG_UNBALANCE_WASPADA = 10;
export const AMBANG_UNBALANCE_TIDAK_SEIMBANG = 20;

export function kategoriUnbalance(pct: number): KunciUnbalance {
  if (pct > AMBANG_UNBALANCE_TIDAK_SEIMBANG) return 'unbalance';
  return pct > AMBANG_UNBALANCE_WASPADA ? 'warning' : 'normal';
}

const WARNA_KODE = new Map<string, string>(
  [SKALA_BEBAN, SKALA_TEGANGAN, SKALA_UNBALANCE].flatMap((skala: Skala) =>
    Object.values(skala).map(({ kode, color }) => [kode, color] as const),
  ),
);

/** Grey for a code outside the scales. */
export const warnaKategori = (kode: string): string => WARNA_KODE.get(kode) ?? WARNA_KELAS.tanpa;

export interface KategoriKalkulasi {
  beban: (typeof SKALA_BEBAN)[KunciBeban]['kode'] | typeof BELUM_TERUKUR;
  tegangan: (typeof SKALA_TEGANGAN)[KunciTegangan]['kode'] | typeof BELUM_TERUKUR;
  unbalance: (typeof SKALA_UNBALANCE)[KunciUnbalance]['kode'] | typeof BELUM_TERUKUR | typeof SATU_FASA;
}

export function kategoriKalkulasiGardu(beban: BebanBaris | null | undefined, gardu: GarduUkur): KategoriKalkulasi {
  const { pctLoad = null, pctDeviasiFN = null, pctUnbalance = null } = beban ?? {};
  const tigaFasa = pctUnbalance === null ? BELUM_TERUKUR : SKALA_UNBALANCE[kategoriUnbalance(pctUnbalance)].kode;
  return {
    beban: pctLoad === null ? BELUM_TERUKUR : SKALA_BEBAN[kategoriBeban(pctLoad)].kode,
    tegangan: pctDeviasiFN === null ? BELUM_TERUKUR : SKALA_TEGANGAN[kategoriTegangan(pctDeviasiFN)].kode,
    unbalance: isSatuFasa(gardu.fasa) ? SATU_FASA : tigaFasa,
  };
}

/**
 * The categories of every substation that has a code, by its `kunciKodeGardu`.
 * @public The app itself doesn't call it.
 */
export function kategoriKalkulasiPerGardu(rows: readonly BarisUkur[], daftarGardu: readonly GarduUkur[]) {
  const puncak = bebanPuncakPerGardu(rows, daftarGardu);
  const perKode = new Map<string, KategoriKalkulasi>();
  for (const gardu of daftarGardu) {
    const kode = kunciKodeGardu(gardu.kodeGardu);
    if (kode) perKode.set(kode, kategoriKalkulasiGardu(puncakGardu(puncak, gardu), gardu));
  }
  return perKode;
}

/** One bar of a category chart. */
export interface BucketKategori {
  key: string;
  label: string;
  hint: string;
  color: string;
  count: number;
}

type Skala = Readonly<Record<string, Pick<BucketKategori, 'label' | 'hint' | 'color'> & { kode: string }>>;

const bucketDari = (skala: Skala): BucketKategori[] =>
  Object.entries(skala).map(([key, { label, hint, color }]) => ({ key, label, hint, color, count: 0 }));

export const bucketKosong = () => bucketDari(SKALA_BEBAN);
export const teganganBucketKosong = () => bucketDari(SKALA_TEGANGAN);
export const unbalanceBucketKosong = () => bucketDari(SKALA_UNBALANCE);

function tambah(buckets: readonly BucketKategori[], key: string): void {
  const bucket = buckets.find((satu) => satu.key === key);
  if (bucket) bucket.count += 1;
}

/** @public The app itself doesn't call it. */
export const tambahKeBucket = (buckets: readonly BucketKategori[], pctLoad: number) =>
  tambah(buckets, kategoriBeban(pctLoad));

export interface SebaranKategori {
  buckets: BucketKategori[];
  /** The substations in the buckets, and those without a usable figure. */
  measured: number;
  skipped: number;
}

function penghitung(
  kosong: () => BucketKategori[],
  angka: 'pctLoad' | 'pctDeviasiFN' | 'pctUnbalance',
  kelas: (pct: number) => string,
) {
  return (puncak: PuncakPerGardu, daftarGardu: readonly GarduUkur[]): SebaranKategori => {
    const buckets = kosong();
    let measured = 0;
    for (const gardu of daftarGardu) {
      const pct = puncakGardu(puncak, gardu)?.[angka] ?? null;
      if (pct === null) continue;
      tambah(buckets, kelas(pct));
      measured += 1;
    }
    return { buckets, measured, skipped: daftarGardu.length - measured };
  };
}

// The counters take the peaks and not the reports, so that three charts and every tap on a filter share one pass.
export const computeLoadBucketsPerGardu = penghitung(bucketKosong, 'pctLoad', kategoriBeban);

export const computeTeganganBucketsPerGardu = penghitung(teganganBucketKosong, 'pctDeviasiFN', kategoriTegangan);

const hitungUnbalance = penghitung(unbalanceBucketKosong, 'pctUnbalance', kategoriUnbalance);

export function computeUnbalanceBucketsPerGardu(puncak: PuncakPerGardu, daftarGardu: readonly GarduUkur[]) {
  const tigaFasa = daftarGardu.filter(({ fasa }) => !isSatuFasa(fasa));
  return { ...hitungUnbalance(puncak, tigaFasa), satuFasa: daftarGardu.length - tigaFasa.length };
}

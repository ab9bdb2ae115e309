import { fmtTetap, tanpaGalatHitung } from '@/shared/util/angka';

import { persenUnbalance } from './beban';
import { kategoriUnbalance } from './kategori';

/** A neutral current above this share of the mean phase current is high. */
const AMBANG_NETRAL_PERSEN = 30;

const TINGKAT = { normal: 'seimbang', warning: 'waspada', unbalance: 'tidak_seimbang' } as const;

export type TingkatUnbalance = (typeof TINGKAT)[keyof typeof TINGKAT];

export const LABEL_TINGKAT_UNBALANCE: Readonly<Record<TingkatUnbalance, string>> = {
  seimbang: 'SEIMBANG',
  waspada: 'WASPADA',
  tidak_seimbang: 'TIDAK SEIMBANG',
};

export const terukur = (nilai: unknown): nilai is number => Number.isFinite(nilai);

/** Unlike `hitungBebanBaris`, this needs all three phases as numbers: half a form must not look unbalanced. */
export function hitungUnbalancePra(r: unknown, s: unknown, t: unknown): number | null {
  return terukur(r) && terukur(s) && terukur(t) ? persenUnbalance(r, s, t) : null;
}

export const tingkatUnbalance = (pct: number): TingkatUnbalance => TINGKAT[kategoriUnbalance(pct)];

/** "Unbalance 24% → 8%". Null when neither side is known. */
export function teksUnbalanceSeimbang(sebelum: number | null | undefined, sesudah: number | null | undefined) {
  if (!terukur(sebelum) && !terukur(sesudah)) return null;
  const sisi = (pct: unknown) => (terukur(pct) ? `${fmtTetap(pct, 0)}%` : '—');
  return `Unbalance ${sisi(sebelum)} → ${sisi(sesudah)}`;
}

interface ArusFasa {
  key: 'r' | 's' | 't';
  value: number;
  deltaFromAvg: number;
}

export interface AnalisaUnbalance {
  avg: number;
  pct: number;
  tingkat: TingkatUnbalance;
  /** The neutral current in percent of `avg`. */
  netralRatioPct: number | null;
  saran: string[];
  perFase: ArusFasa[];
}

function saranAlih(perFase: readonly ArusFasa[]): string {
  const [terendah, , tertinggi] = [...perFase].sort((a, b) => a.value - b.value) as [ArusFasa, ArusFasa, ArusFasa];
  const fasa = ({ key, value }: ArusFasa) => `Fasa ${key.toUpperCase()} (${fmtTetap(value)} A)`;
  const separuh = fmtTetap((tertinggi.value - terendah.value) / 2);
  return `Alihkan ± ${separuh} A beban dari ${fasa(tertinggi)} ke ${fasa(terendah)}.`;
}

export function analisaUnbalance({
  r,
  s,
  t,
  n,
}: Partial<Record<'r' | 's' | 't' | 'n', unknown>>): AnalisaUnbalance | null {
  if (!terukur(r) || !terukur(s) || !terukur(t)) return null;
  const pct = persenUnbalance(r, s, t);
  if (pct === null) return null;

  const avg = (r + s + t) / 3;
  const tingkat = tingkatUnbalance(pct);
  const netralRatioPct = terukur(n) ? tanpaGalatHitung((n / avg) * 100) : null;
  const arus = { r, s, t };
  const perFase = (['r', 's', 't'] as const).map((key) => ({ key, value: arus[key], deltaFromAvg: arus[key] - avg }));

  const saran = tingkat === 'seimbang' ? [] : [saranAlih(perFase)];
  if (netralRatioPct !== null && netralRatioPct > AMBANG_NETRAL_PERSEN) {
    saran.push(
      `Arus netral tinggi (${fmtTetap(netralRatioPct, 0)}% dari rata-rata). Cek instalasi grounding dan distribusi beban 1-fase.`,
    );
  }
  if (saran.length === 0) saran.push('Beban sudah seimbang. Tidak perlu perbaikan.');
  return { avg, pct, tingkat, netralRatioPct, saran, perFase };
}

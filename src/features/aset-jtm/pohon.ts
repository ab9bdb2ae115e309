import { bagiPer } from '@/shared/util/bagi';

import type { JtmLine } from './rekaman';
import { bandingNama } from './urutan';

/** A line that starts within this distance of its parent's end is the parent's continuation, not a branch. */
export const TOLERANSI_LANJUTAN_M = 2;

export interface SimpulTurunan {
  line: JtmLine;
  anak: SimpulTurunan[];
  lanjutan: boolean;
}

export interface BarisTurunan {
  line: JtmLine;
  tingkat: number;
  lanjutan: boolean;
  indukId: string;
  /** The line's zone, where it is another than its parent's. */
  zonaBaru: string | null;
}

/** The child that carries on where its parent ends. A main line is preferred. */
export function pilihLanjutan(ujungInduk: number | null | undefined, anak: readonly JtmLine[]): JtmLine | undefined {
  if (typeof ujungInduk !== 'number') return undefined;
  const calon = anak.filter(
    ({ dariPangkalMeter: dari }) => dari !== undefined && Math.abs(dari - ujungInduk) <= TOLERANSI_LANJUTAN_M,
  );
  return calon.find(({ jenisJalur }) => jenisJalur === 'MAINLINE') ?? calon[0];
}

const bandingSaudara = (a: JtmLine, b: JtmLine) =>
  (a.dariPangkalMeter ?? 0) - (b.dariPangkalMeter ?? 0) || bandingNama(a.segmen ?? '', b.segmen ?? '');

/**
 * The descendants of a segment, each once even where the parents run in a circle. A continuation comes after the
 * branches.
 */
export function susunTurunan(akarId: string, lines: readonly JtmLine[]): SimpulTurunan[] {
  const perInduk = bagiPer(lines, ({ indukId }) => indukId);
  const perId = new Map(lines.map((line) => [line.id, line]));

  const dikunjungi = new Set([akarId]);
  function anakDari(id: string): SimpulTurunan[] {
    const anak: JtmLine[] = [];
    for (const line of perInduk.get(id) ?? []) {
      if (!dikunjungi.has(line.id)) anak.push(line);
      dikunjungi.add(line.id);
    }
    anak.sort(bandingSaudara);
    const lanjutan = pilihLanjutan(perId.get(id)?.sampaiPangkalMeter, anak);
    const urut = lanjutan ? [...anak.filter((line) => line !== lanjutan), lanjutan] : anak;
    return urut.map((line) => ({ line, anak: anakDari(line.id), lanjutan: line === lanjutan }));
  }
  return anakDari(akarId);
}

export function hitungSimpul(simpul: readonly SimpulTurunan[]): number {
  return simpul.reduce((jumlah, { anak }) => jumlah + 1 + hitungSimpul(anak), 0);
}

interface Akar {
  id: string;
  tingkat?: number;
  zona?: string | null;
}

/**
 * The tree as rows. A branch stands one level further right; a continuation stays in its parent's column, after them.
 */
export function ratakanTurunan(akar: Akar, simpul: readonly SimpulTurunan[]): BarisTurunan[] {
  const baris: BarisTurunan[] = [];
  function turun({ id, tingkat = 0, zona }: Akar, semua: readonly SimpulTurunan[]): void {
    const zonaInduk = zona?.trim() ?? '';
    const urut = [...semua.filter(({ lanjutan }) => !lanjutan), ...semua.filter(({ lanjutan }) => lanjutan)];
    for (const { line, anak, lanjutan } of urut) {
      const zonaAnak = line.zona?.trim() || zonaInduk;
      const tingkatAnak = lanjutan ? tingkat : tingkat + 1;
      const zonaBaru = zonaAnak.toUpperCase() === zonaInduk.toUpperCase() ? null : zonaAnak;
      baris.push({ line, tingkat: tingkatAnak, lanjutan, indukId: id, zonaBaru });
      turun({ id: line.id, tingkat: tingkatAnak, zona: zonaAnak }, anak);
    }
  }
  turun(akar, simpul);
  return baris;
}

/** The kind of a row's node. 'ini' is the segment that the screen is about. */
export type TandaPohon = 'leluhur' | 'ini' | 'lanjutan' | 'cabang';

export interface BarisPohon {
  id: string;
  indukId?: string | null;
  tingkat: number;
  lanjutan: boolean;
}

/** The connectors of one row. */
export interface GarisPohonBaris {
  /** The levels at which a connector passes straight through the row. */
  melintas: number[];
  /** How the row is joined to its parent. The parent's connector ends at its last child. */
  masuk: { jenis: 'lurus' | 'siku'; terakhir: boolean } | null;
  /** A later row is joined to this one. */
  keluar: boolean;
}

export function hitungGarisPohon(baris: readonly BarisPohon[]): GarisPohonBaris[] {
  const letak = new Map(baris.map(({ id }, i) => [id, i]));
  const anakTerakhir = new Map<number, number>();
  const induk = baris.map(({ indukId }, i) => {
    const p = indukId ? letak.get(indukId) : undefined;
    if (p === undefined || p >= i) return undefined;
    anakTerakhir.set(p, i);
    return p;
  });

  // The earlier rows whose last child is still to come.
  let menunggu: number[] = [];
  return baris.map(({ lanjutan }, i): GarisPohonBaris => {
    menunggu = menunggu.filter((p) => anakTerakhir.get(p)! > i);
    const melintas = [...new Set(menunggu.map((p) => baris[p]!.tingkat))].sort((a, b) => a - b);
    const keluar = anakTerakhir.has(i);
    if (keluar) menunggu.push(i);
    const p = induk[i];
    const jenis = lanjutan ? 'lurus' : 'siku';
    return { melintas, masuk: p === undefined ? null : { jenis, terakhir: anakTerakhir.get(p) === i }, keluar };
  });
}

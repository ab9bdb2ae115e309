/*
 * Turns a segment's full record and the list of lines into the indented rows of a card and a short
 * note. The ancestors and the segment come first, all on level 0, and the descendants follow.
 * Those are the whole tree built from the lines where they name parents, else just the branches in
 * the record. Every parent row precedes its children and is named by `indukId`, the order on which
 * the drawing of connectors in `hitungGarisPohon` relies.
 */
import { formatPanjang, rangkai } from './format';
import {
  hitungSimpul,
  ratakanTurunan,
  susunTurunan,
  type BarisPohon,
  type SimpulTurunan,
  type TandaPohon,
} from './pohon';
import type { JtmLine } from './rekaman';
import type { JtmSegmenDetail, SegmenTetangga } from './rekaman-segmen';

/** One row of the card that shows where a segment lies in its feeder. */
export interface BarisPosisi extends BarisPohon {
  tanda: TandaPohon;
  nama: string;
  /** The zone that the network enters with this row. */
  zonaBaru?: string | null;
  keterangan?: string;
}

const rentang = (dari: number, sampai: number) => `${formatPanjang(dari)} → ${formatPanjang(sampai)}`;

const cabangDi = ({ nomorTiang }: { nomorTiang: string | null }) => `cabang di tiang ${nomorTiang ?? '—'}`;

/** The name of the segment with which the feeder starts, where the chain reaches it. */
export function segmenPangkal({ rantai, rantaiUtuh }: JtmSegmenDetail): string | null {
  // Only an explicit false counts as broken, since an absent flag says nothing against the chain.
  // In a broken chain the first known ancestor needn't be the feeder's start, so no name is given.
  return rantaiUtuh === false ? null : (rantai?.[0]?.segmen ?? null);
}

function namaTetangga(record: JtmSegmenDetail, { zona, segmen }: SegmenTetangga): string {
  // Zones are compared trimmed and without regard to case, so "a " and "A" don't count as
  // different. A neighbour without a zone shows its bare name.
  const zonaLain = zona?.trim() && zona.trim().toUpperCase() !== record.zona.trim().toUpperCase();
  return zonaLain ? `${zona?.trim()} / ${segmen}` : segmen;
}

/** The ancestors and the segment itself, which form one straight spine. */
function barisTulang(record: JtmSegmenDetail): BarisPosisi[] {
  const { rantai = [], induk } = record;
  const leluhur = rantai.map((satu, ke) => ({
    id: satu.id,
    nama: namaTetangga(record, satu),
    keterangan: rangkai([
      ke === 0 && segmenPangkal(record) && 'pangkal',
      rentang(satu.dariPangkalMeter, satu.sampaiPangkalMeter),
    ]),
  }));
  // Without a chain the parent alone stands in, with no distances because `induk` carries none.
  if (induk && leluhur.length === 0) leluhur.push({ id: induk.id, nama: namaTetangga(record, induk), keterangan: '' });
  const ini = {
    id: record.id,
    nama: record.segmen,
    keterangan: induk ? `tersambung di tiang ${induk.nomorTiang ?? '—'}` : '',
  };
  // `ini` stands one place past the last ancestor, so `ke - 1` gives each row the one above it as
  // parent, and the first row none. `lanjutan: true` makes the connectors straight.
  return [...leluhur, ini].map((baris, ke) => ({
    ...baris,
    tingkat: 0,
    indukId: leluhur[ke - 1]?.id,
    lanjutan: true,
    tanda: baris === ini ? 'ini' : 'leluhur',
  }));
}

function jarakTurunan({ dariPangkalMeter: dari, sampaiPangkalMeter, panjangMeter, rantaiUtuh }: JtmLine): string {
  if (dari === undefined) return formatPanjang(panjangMeter);
  // A line with no known end repeats its start, as in "600 m → 600 m".
  return (rantaiUtuh === false ? '≥ ' : '') + rentang(dari, sampaiPangkalMeter ?? dari);
}

function barisTurunan(record: JtmSegmenDetail, turunan: readonly SimpulTurunan[]): BarisPosisi[] {
  // The record serves as the root. It has no `tingkat`, so counting starts at 0: direct branches
  // land on level 1, and a continuation stays on level 0 below them.
  return ratakanTurunan(record, turunan).map(({ line, ...baris }) => {
    // The record knows the poles of direct branches only, so deeper lines get no pole in their
    // text.
    const cabang = record.cabang.find(({ id }) => id === line.id);
    return {
      ...baris,
      id: line.id,
      tanda: baris.lanjutan ? 'lanjutan' : 'cabang',
      nama: line.segmen || line.id,
      keterangan: rangkai([baris.lanjutan ? 'lanjutan' : cabang && cabangDi(cabang), jarakTurunan(line)]),
    };
  });
}

function barisCabang(record: JtmSegmenDetail): BarisPosisi[] {
  return record.cabang.map((cabang) => ({
    id: cabang.id,
    tingkat: 1,
    indukId: record.id,
    lanjutan: false,
    tanda: 'cabang',
    nama: namaTetangga(record, cabang),
    keterangan: cabangDi(cabang),
  }));
}

function catatanTurunan(turunan: readonly SimpulTurunan[]): string {
  if (turunan.length === 0) return '';
  // At most one child is a continuation, so a count below the number of children means that the
  // line carries on. The total is added only when there are deeper descendants: children B and L
  // with C under B give "1 cabang · berlanjut · 3 turunan".
  const cabang = turunan.filter(({ lanjutan }) => !lanjutan).length;
  const semua = hitungSimpul(turunan);
  return rangkai([
    `${cabang} cabang`,
    cabang < turunan.length && 'berlanjut',
    semua > turunan.length && `${semua} turunan`,
  ]);
}

/** Builds the card's rows and note. When the lines name no parents, as in an old copy, only direct branches are listed. */
export function susunPosisi(
  record: JtmSegmenDetail,
  lines: readonly JtmLine[],
): { baris: BarisPosisi[]; catatan: string } {
  const tulang = barisTulang(record);
  // Null also counts as named, because it marks a line without a parent in a list that does carry
  // the tree. An empty list takes this path too.
  if (!lines.some(({ indukId }) => indukId !== undefined)) {
    const jumlah = record.cabang.length;
    return { baris: [...tulang, ...barisCabang(record)], catatan: jumlah > 0 ? `${jumlah} cabang` : '' };
  }
  const turunan = susunTurunan(record.id, lines);
  return { baris: [...tulang, ...barisTurunan(record, turunan)], catatan: catatanTurunan(turunan) };
}

import * as v from 'valibot';

import { dalamLingkup } from '../../accounts/lingkup';
import { type Feature } from '../../core/feature';
import { route } from '../../core/router';
import { records } from '../../core/state';
import { type Titik } from '../../demo/wilayah';
import { buatSegmen, type Segmen } from './segmen';

declare module '../../core/state' {
  interface State {
    segmen: Segmen[];
  }
}

const METER_PER_DERAJAT = 111_320;
const JARAK_TIANG = 50;

const linesQuery = v.object({
  kategori: v.literal('JTM'),
  /** Asks for the names of the lines without their coordinates. */
  ringkas: v.optional(v.literal('1')),
  /** Adds the lengths to that short answer. */
  panjang: v.optional(v.literal('1')),
});

export const jaringan: Feature = [
  records('segmen', ({ demo }) => (demo ? buatSegmen() : [])),

  // The app also downloads this into a file, with few headers, and expects "kategori" first and "lines" last.
  route('GET /api/aset-jaringan/lines', { headers: ['x-app-source'], query: linesQuery }, ({ state, user, query }) => {
    const lines = buatSaluran(state.segmen).filter((saluran) => dalamLingkup(user, saluran));
    if (!query.ringkas) return { kategori: query.kategori, lines };
    const pendek = lines.map(({ id, penyulang, penyulangKey, zona, segmen, up3, ulp, panjangMeter }) => {
      const nama = { id, penyulang, penyulangKey, zona, segmen, up3, ulp };
      return query.panjang ? { ...nama, panjangMeter } : nama;
    });
    return { kategori: query.kategori, lines: pendek };
  }),
];

/** The segments of the feeders as lines of the map, each with its place in the tree of its feeder. */
function buatSaluran(segmen: readonly Segmen[]) {
  const jadi = new Map<string, ReturnType<typeof buatSatu>>();
  for (const satu of segmen) jadi.set(satu.id, buatSatu(satu, jadi.get(satu.induk ?? '')));
  return [...jadi.values()];
}

interface Induk {
  id: string;
  sampaiPangkalMeter: number;
  kedalaman: number;
}

function buatSatu({ penyulang, penyulangKey, zona, segmen, up3, ulp, subUlp, jalur, cabang }: Segmen, induk?: Induk) {
  const panjangMeter = Math.round(panjang(jalur));
  const dariPangkalMeter = induk?.sampaiPangkalMeter ?? 0;
  return {
    id: [penyulangKey, zona, segmen].join('|'),
    penyulang,
    penyulangKey,
    zona,
    segmen,
    up3,
    ulp,
    subUlp,
    konduktor: [cabang ? 'AAAC 70 mm²' : 'AAAC 150 mm²'],
    statusOperasi: 'OPERASI',
    jenisJalur: cabang ? 'PERCABANGAN' : 'MAINLINE',
    dariPangkalMeter,
    sampaiPangkalMeter: dariPangkalMeter + panjangMeter,
    kedalaman: induk ? induk.kedalaman + 1 : 0,
    rantaiUtuh: true,
    indukId: induk?.id ?? null,
    // A branch begins at a pole of its parent.
    urutanAwal: cabang ? 0 : 1,
    jumlahTiang: Math.round(panjangMeter / JARAK_TIANG) + 1,
    tanpaKoordinat: 0,
    panjangMeter,
    coords: jalur.map((titik) => titik.map((derajat) => Number(derajat.toFixed(6)))),
  };
}

/** The length of a line in metres. Near the equator a degree is equally long in both directions. */
function panjang(jalur: readonly Titik[]): number {
  let derajat = 0;
  jalur.reduce((dari, ke) => {
    derajat += Math.hypot(ke[0] - dari[0], ke[1] - dari[1]);
    return ke;
  });
  return derajat * METER_PER_DERAJAT;
}

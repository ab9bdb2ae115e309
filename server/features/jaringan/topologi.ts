import { type Titik } from '../../demo/wilayah';
import { idSaluran, jarak, type Jaringan, type Saluran } from './jaringan';

/** A line with what follows from its poles. */
export interface Ruas {
  id: string;
  saluran: Saluran;
  coords: Titik[];
  /** For each pole: the span from the last pole with a position, the poles it skips, and the length so far. */
  bentang: { meter: number | null; melompati: number; sejauh: number }[];
  panjangMeter: number;
  /** The parent, and the index of the shared pole in it. */
  induk?: Pemakaian;
}

export interface Pemakaian {
  ruas: Ruas;
  ke: number;
}

export interface Topologi {
  ruas: Map<string, Ruas>;
  /** By pole id. */
  pemakai: Map<string, Pemakaian[]>;
}

export const sepersepuluh = (meter: number) => Math.round(meter * 10) / 10;

/** The pole at which a branch starts is counted by its parent. */
export const jumlahTiang = ({ saluran: { tiang, urutanAwal } }: Ruas): number => tiang.length - 1 + urutanAwal;

export const urutanDi = ({ ruas, ke }: Pemakaian) => ke + ruas.saluran.urutanAwal;

function ukur(saluran: Saluran, { tiang }: Jaringan): Ruas {
  const coords: Titik[] = [];
  let sejauh = 0;
  let terlewat = 0;
  const bentang = saluran.tiang.map(({ tiangId }) => {
    const { latitude, longitude } = tiang.get(tiangId)!;
    if (latitude === null || longitude === null) {
      terlewat += 1;
      return { meter: null, melompati: 0, sejauh };
    }
    const dari = coords.at(-1);
    coords.push([latitude, longitude]);
    const meter = dari ? sepersepuluh(jarak(dari, [latitude, longitude])) : null;
    const melompati = dari ? terlewat : 0;
    terlewat = 0;
    sejauh = sepersepuluh(sejauh + (meter ?? 0));
    return { meter, melompati, sejauh };
  });
  return { id: idSaluran(saluran), saluran, coords, bentang, panjangMeter: sejauh };
}

const terhitung = new WeakMap<readonly Saluran[], Topologi>();

/** Which lines use each pole, and which line each branch hangs from. */
export function topologi(jaringan: Jaringan): Topologi {
  const ada = terhitung.get(jaringan.saluran);
  if (ada) return ada;

  const semua = jaringan.saluran.map((saluran) => ukur(saluran, jaringan));
  const pemakai = new Map<string, Pemakaian[]>();
  for (const ruas of semua) {
    ruas.saluran.tiang.forEach(({ tiangId }, ke) =>
      pemakai.set(tiangId, [...(pemakai.get(tiangId) ?? []), { ruas, ke }]),
    );
  }
  for (const ruas of semua.filter(({ saluran }) => saluran.urutanAwal === 0)) {
    // A sibling that starts at the same pole has it as its number 0.
    ruas.induk = pemakai.get(ruas.saluran.tiang[0]!.tiangId)!.find((satu) => satu.ruas !== ruas && urutanDi(satu) > 0);
  }
  const hasil = { ruas: new Map(semua.map((ruas) => [ruas.id, ruas])), pemakai };
  terhitung.set(jaringan.saluran, hasil);
  return hasil;
}

/** A line's ancestors from the feeder's start down, and its distance from there. Parents in a circle break the chain. */
export function letak(ruas: Ruas) {
  const rantai: Ruas[] = [];
  let dari = 0;
  let teratas = ruas;
  while (teratas.induk && teratas.induk.ruas !== ruas && !rantai.includes(teratas.induk.ruas)) {
    dari += teratas.induk.ruas.bentang[teratas.induk.ke]!.sejauh;
    teratas = teratas.induk.ruas;
    rantai.unshift(teratas);
  }
  return {
    rantai,
    rantaiUtuh: teratas.saluran.urutanAwal !== 0,
    dariPangkalMeter: sepersepuluh(dari),
    sampaiPangkalMeter: sepersepuluh(dari + ruas.panjangMeter),
  };
}

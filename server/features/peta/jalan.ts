import { createRandom, type Random } from '../../demo/random';
import { buatSegmen } from '../jaringan/segmen';
import { KOTA, METER, type Tempat, tempatDari } from './medan';

export type JenisJalur = 'sungai' | 'kecil' | 'utama' | 'poros';

/** A road or a river. */
export interface Jalur {
  jenis: JenisJalur;
  titik: Tempat[];
  /** The corners of the rectangle around it. */
  batas: [baratLaut: Tempat, tenggara: Tempat];
  /** The share of the plots along it that are built on. */
  padat: number;
  nama?: string;
}

const { cos, hypot, max, min, PI, sin } = Math;

/** A town's streets, in metres: the length of a block, and how far they reach from its middle. */
const BLOK = 125;
const JARI_KOTA = 1150;

let dibuat: Jalur[] | undefined;

/** The roads of the demo region. The main ones run where the feeders do, as poles stand along roads. */
export function semuaJalur(): Jalur[] {
  if (dibuat) return dibuat;
  const random = createRandom(31);
  const utama = buatSegmen().map(({ jalur: titik, zona, jalan }) => ({
    ...jalur('utama', titik.map(tempatDari), zona === 'Zona 1' ? 0.6 : 0.3),
    nama: jalan,
  }));
  dibuat = [
    ...KOTA.map((kota) => sungai(kota, random)),
    ...KOTA.flatMap((kota) => jalanKota(kota, random)),
    ...utama.flatMap((satu) => simpang(satu, random)),
    ...utama,
    ...KOTA.slice(1).map((kota, ke) => jalur('poros', berkelok(KOTA[ke]!, kota, { kelok: 500, random }), 0.25)),
  ];
  return dibuat;
}

function jalur(jenis: JenisJalur, titik: Tempat[], padat: number): Jalur {
  const [timur, selatan] = [titik.map(([x]) => x), titik.map(([, y]) => y)];
  return {
    jenis,
    titik,
    padat,
    batas: [
      [min(...timur), min(...selatan)],
      [max(...timur), max(...selatan)],
    ],
  };
}

const geser = ([x, y]: Tempat, arah: number, meter: number): Tempat => [
  x + cos(arah) * meter * METER,
  y + sin(arah) * meter * METER,
];

/** A line between two places that swings to both sides by up to about `kelok` metres. */
function berkelok(dari: Tempat, ke: Tempat, { kelok, random }: { kelok: number; random: Random }): Tempat[] {
  const [dx, dy] = [ke[0] - dari[0], ke[1] - dari[1]];
  const panjang = hypot(dx, dy) / METER;
  const langkah = Math.ceil(panjang / 50);
  const fase = random.next() * 6;
  return Array.from({ length: langkah + 1 }, (_, n) => {
    const [bagian, meter] = [n / langkah, (n / langkah) * panjang];
    const ayun = sin(meter / 1500 + fase) + 0.35 * sin(meter / 520 + fase * 2) + 0.1 * sin(meter / 190 + fase * 3);
    const redam = min(1, meter / 3000, (panjang - meter) / 3000);
    return geser([dari[0] + dx * bagian, dari[1] + dy * bagian], Math.atan2(dy, dx) + PI / 2, ayun * kelok * redam);
  });
}

function sungai(kota: Tempat, random: Random): Jalur {
  const arah = PI / 2 + (random.next() - 0.5) * 0.7;
  const tengah = geser(kota, 0, 900);
  return jalur(
    'sungai',
    berkelok(geser(tengah, arah, -19_000), geser(tengah, arah, 19_000), { kelok: 600, random }),
    0,
  );
}

/** A bent grid of short streets, with more gaps towards the edge of the town. */
function jalanKota(kota: Tempat, random: Random): Jalur[] {
  const arah = random.next() * PI;
  const simpul = (i: number, j: number) =>
    geser(
      geser(kota, arah, i * BLOK + 55 * sin(j * 0.45) + 30 * sin(i * 1.9)),
      arah + PI / 2,
      j * BLOK + 70 * sin(i * 0.33) + 34 * sin(j * 2.3),
    );
  const batas = Math.ceil(JARI_KOTA / BLOK);
  const hasil: Jalur[] = [];
  for (let i = -batas; i <= batas; i++) {
    for (let j = -batas; j <= batas; j++) {
      const keTepi = hypot(i, j) / batas;
      for (const ujung of [simpul(i + 1, j), simpul(i, j + 1)]) {
        if (random.next() < 0.92 - keTepi ** 4 * 0.7)
          hasil.push(jalur('kecil', [simpul(i, j), ujung], 0.9 - keTepi * 0.4));
      }
    }
  }
  return hasil;
}

/** Lanes that leave a main road outside the towns. */
function simpang({ titik, padat }: Jalur, random: Random): Jalur[] {
  return titik.slice(1).flatMap((awal, ke) => {
    const diKota = KOTA.some(([x, y]) => hypot(x - awal[0], y - awal[1]) < JARI_KOTA * METER);
    if (diKota || random.next() > padat + 0.2) return [];
    let arah = Math.atan2(awal[1] - titik[ke]![1], awal[0] - titik[ke]![0]) + random.pick([-PI, PI]) / 2;
    const lorong = [awal];
    for (let sisa = 2 + random.next() * 6; sisa > 0; sisa--) {
      lorong.push(geser(lorong.at(-1)!, arah, 65));
      arah += (random.next() - 0.5) * 0.5;
    }
    return [jalur('kecil', lorong, padat * 0.8)];
  });
}

/** The four corners of each house along a road. They are the same for every tile that asks. */
export function rumahSepanjang({ titik, padat, jenis }: Jalur): Tempat[][] {
  const random = createRandom(Math.floor((titik[0]![0] + titik.at(-1)![1]) * 1e9));
  const mundur = jenis === 'kecil' ? 8 : 12;
  return titik.slice(1).flatMap(([x, y], ke) => {
    const dari = titik[ke]!;
    const [arah, panjang] = [Math.atan2(y - dari[1], x - dari[0]), hypot(x - dari[0], y - dari[1]) / METER];
    const rumah: Tempat[][] = [];
    for (let meter = 22; meter < panjang - 28; meter += 19) {
      for (const sisi of [arah - PI / 2, arah + PI / 2]) {
        if (random.next() > padat) continue;
        const [lebar, dalam] = [9 + random.next() * 7, 8 + random.next() * 7];
        const depan = geser(geser(dari, arah, meter), sisi, mundur + random.next() * 4);
        const samping = geser(depan, arah, lebar);
        rumah.push([depan, samping, geser(samping, sisi, dalam), geser(depan, sisi, dalam)]);
      }
    }
    return rumah;
  });
}

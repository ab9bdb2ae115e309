/*
 * Paints views of a tree beside an overhead line, and a close view of a cut stump. The main
 * function paints the landscape, places a tree or a stump in it, draws the line over that and then
 * adds what was cut on the ground. The species are interchangeable functions in a table: each
 * draws with the foot of its trunk at the origin, takes leaf colours and a flag for pruning, and
 * leaves position, size and lean to the caller. The tree gets a random generator of its own,
 * seeded from the caller's.
 */
import { createRandom, type Random } from '../../../demo/random';
import { type Kuas, melalui, type Titik } from '../../../gambar/kuas';
import { antara, DAUN, LEBAR, pinggirJalan, rimbun, rumput, TINGGI } from './alam';
import { saluran } from './tiang';

const { cos, PI, sin } = Math;

const KULIT = ['#7a6650', '#4d3d2e', '#2b2119'];
const DAUN_MATI = ['#2e2117', '#4a3623', '#6b4f31', '#8a6a42', '#a98a58', '#c4a874'];

/**
 * These functions are declared further down. That works because function declarations are hoisted,
 * and would fail at load with arrow functions in constants.
 */
const POHON = { rindang: pohonRindang, kelapa, bambu };
export type JenisPohon = keyof typeof POHON;

/** How a tree stands to the line, and how large it looks: it touches the wires, comes near them, or is dead and leans. */
const LETAK = {
  menyentuh: { asal: [222, 352], skala: 1 },
  dekat: { asal: [232, 356], skala: 0.78 },
  jauh: { asal: [240, 350], skala: 0.58 },
  lapuk: { asal: [262, 350], skala: 0.9, putar: -13 },
} as const;

interface Pemandangan {
  jenis?: JenisPohon;
  letak?: keyof typeof LETAK;
  keadaan?: 'lebat' | 'pangkas' | 'tebang';
}

/** A tree beside the line, and the same view after it was pruned or felled. */
export function pohonDiJalur(kuas: Kuas, random: Random, pemandangan: Pemandangan) {
  const { letak = 'menyentuh', keadaan = 'lebat' } = pemandangan;
  const warna = pinggirJalan(kuas, random, [130, 175]);
  // `rindang` is listed twice and so comes up half the time. A given species skips this draw,
  // which shifts the seed below, so views meant to match must all name the species or all leave it
  // out.
  const jenis = pemandangan.jenis ?? random.pick(['rindang', 'rindang', 'kelapa', 'bambu'] as const);
  // The tree has its own chance, so that all three states show the same tree.
  const acakPohon = createRandom(Math.floor(random.next() * 1e9));
  kuas.di(LETAK[letak], () => {
    if (keadaan === 'tebang') return tunggul(kuas);
    kuas.oval([-12, 6], [keadaan === 'lebat' ? 85 : 55, 13], { warna: '#0b160890', kabur: 6 });
    const rupa = { warna: letak === 'lapuk' ? DAUN_MATI : warna, isDipangkas: keadaan === 'pangkas' };
    POHON[jenis](kuas, acakPohon, rupa);
  });
  saluran(kuas);
  if (keadaan !== 'lebat') sisaDahan(kuas, random, warna);
  if (keadaan === 'tebang') for (const x of [150, 186, 166]) gelondong(kuas, [x, 344 + x * 0.2]);
}

interface Rupa {
  warna: readonly string[];
  isDipangkas: boolean;
}

function pohonRindang(kuas: Kuas, random: Random, { warna, isDipangkas }: Rupa) {
  // Heights are negative upwards, and a cluster counts as near the wires above a slanting limit:
  // at x = -60 the limit is -138, so a cluster at -150 is near, while at x = 60 it is -198 and the
  // same height is not. Sorting by y paints lower clusters over higher ones.
  const tajuk = Array.from({ length: 46 }, () => {
    const [arah, jarak] = [random.next() * 2 * PI, Math.sqrt(random.next())];
    const pusat: Titik = [-6 + cos(arah) * jarak * 84, -186 + sin(arah) * jarak * 98];
    return {
      pusat,
      r: antara(random, 17, 28),
      benih: random.next() * 1e9,
      isDekatKawat: pusat[1] < -168 + pusat[0] * -0.5,
    };
  }).sort((a, b) => a.pusat[1] - b.pusat[1]);

  kuas.isi('M-15 3Q-7 -8 -8 -50T-7 -104H7Q5 -60 9 -22T17 3Z', { dari: [-10, 0], ke: [10, 0], warna: KULIT });
  for (const {
    pusat: [x, y],
    isDekatKawat,
  } of tajuk.filter((_, ke) => ke % 4 === 0)) {
    const isDipotong = isDipangkas && isDekatKawat;
    // A cut branch stops at 0.55 of its reach and half its rise above -98: a cluster at (-60,
    // -150) leaves a stub that ends at (-33, -124).
    const ujung: Titik = isDipotong ? [x * 0.55, -98 + (y + 98) * 0.5] : [x, y];
    kuas.garis(`M0 -92Q${ujung[0] * 0.7} ${-108} ${ujung[0]} ${ujung[1]}`, KULIT[1]!, 4.6);
    if (isDipotong) kuas.oval(ujung, [2.4, 2], '#ecd6a4');
  }
  for (const { pusat, r, benih, isDekatKawat } of tajuk) {
    if (isDipangkas && isDekatKawat) continue;
    // Each cluster has its own seed, so leaving some out does not change the leaves of the others.
    rimbun(kuas, createRandom(benih), { pusat, jari: [r, r * 0.78], jumlah: 300, daun: 2.7, warna });
  }
}

function bambu(kuas: Kuas, random: Random, { warna, isDipangkas }: Rupa) {
  // All places and leans are drawn before the loop, which uses up fewer draws when pruned, so the
  // stems stand in the same spots either way.
  const batang = Array.from({ length: 26 }, () => [antara(random, -24, 24), antara(random, -1, 1)] as const);
  for (const [x, condong] of batang) {
    const tinggi = isDipangkas ? antara(random, 95, 125) : antara(random, 190, 285);
    const ujung = x + condong * tinggi * 0.36;
    const hijau = random.pick(['#7d9440', '#a3a850', '#5f7a34']);
    kuas.garis(`M${x} 4Q${x + condong * 8} ${-tinggi * 0.6} ${ujung} ${-tinggi}`, hijau, 3.2);
    if (isDipangkas) kuas.oval([ujung, -tinggi], [2, 1.4], '#ecdfae');
    // Pruned stems keep just the lowest tuft, `ke` = 3, at 1 - 0.51 = 0.49 of their height.
    for (let ke = isDipangkas ? 3 : 0; ke < 4; ke++) {
      const pusat: Titik = [x + condong * tinggi * (0.36 - ke * 0.09), -tinggi * (1 - ke * 0.17)];
      rimbun(kuas, random, { pusat, jari: [17, 12], jumlah: 90, daun: 3.4, warna });
    }
  }
}

function kelapa(kuas: Kuas, random: Random, { warna, isDipangkas }: Rupa) {
  const [px, py] = [-14, -226];
  kuas.isi(`M-9 3Q2 -120 ${px - 4} ${py}h8Q13 -120 9 3Z`, {
    dari: [-12, 0],
    ke: [12, 0],
    warna: ['#a3957d', '#5a4e3e'],
  });
  for (let ke = 0; ke < 26; ke++) {
    const [arah, panjang] = [antara(random, -1.18, 0.18) * PI, antara(random, 68, 98)];
    const sepanjang = (t: number): Titik => [px + cos(arah) * panjang * t, py + sin(arah) * panjang * t + 46 * t * t];
    const hijau = warna[1 + (ke % 4)]!;
    // Fronds whose direction has a cosine of 0.45 or more, those reaching well to the right,
    // survive pruning. The others are cut back to 17 per cent of their length.
    if (isDipangkas && cos(arah) < 0.45) {
      kuas.garis(melalui([sepanjang(0), sepanjang(0.17)]), '#a7a259', 2.6);
      continue;
    }
    const tulang = Array.from({ length: 34 }, (_, n) => sepanjang(n / 33));
    // The first four points stay bare as the stalk. Each of the other 30 gives two triangles of
    // six numbers, one per side, with `l` growing from about 10 to 21 and falling below 7 at the
    // tip.
    const helai = tulang.slice(4).flatMap(([x, y], n) => {
      const l = 21 * sin(0.5 + n * 0.08);
      return [-1, 1].flatMap((sisi) => [
        x - 1.3,
        y - 1,
        x + 1.3,
        y + 1,
        x + (cos(arah) * 0.4 + sisi * sin(arah) * 0.7) * l,
        y + l * (0.6 - sisi * cos(arah) * 0.35),
      ]);
    });
    kuas.serpih(helai, hijau);
    kuas.garis(melalui(tulang), warna[4]!, 0.9);
  }
  for (const dx of [-6, 0, 5]) kuas.oval([px + dx, py + 8 + (dx === 0 ? 3 : 0)], [4, 4.6], '#6f7a2a');
}

function tunggul(kuas: Kuas) {
  kuas.oval([0, 5], [34, 8], { warna: '#dcc58fc0', kabur: 3 });
  kuas.isi('M-18 4Q-11 -4 -11 -17H11Q11 -4 19 4Q0 10 -18 4Z', { dari: [-12, 0], ke: [12, 0], warna: KULIT });
  kuas.oval([0, -17], [11, 3.8], '#e8cf9b');
  kuas.oval([0, -17], [5, 1.6], '#c9a467');
}

function gelondong(kuas: Kuas, asal: Titik) {
  kuas.di({ asal, putar: -9 }, () => {
    kuas.kotak([0, -7, 56, 14], { dari: [0, -7], ke: [0, 7], warna: KULIT }, 4);
    kuas.oval([2, 0], [4.6, 7], '#e3c891');
    kuas.oval([2, 0], [2, 3], '#c49d60');
  });
}

function sisaDahan(kuas: Kuas, random: Random, warna: readonly string[]) {
  for (let ke = 0; ke < 9; ke++) {
    const [x, y] = [antara(random, 150, 300), 366 + ke * 3.5];
    rimbun(kuas, random, { pusat: [x, y], jari: [24, 8], jumlah: 200, daun: 3.2, warna });
    kuas.garis(`M${x} ${y}l${antara(random, -36, -18)} ${antara(random, -9, 9)}`, KULIT[0]!, 2.2);
  }
}

/** A fresh stump from above, with the tape that measures it. */
export function batang(kuas: Kuas, random: Random) {
  kuas.kotak([0, 0, LEBAR, TINGGI], { dari: [0, 0], ke: [0, TINGGI], warna: ['#5c6334', '#43391f'] });
  const warna = random.pick(DAUN);
  for (let ke = 0; ke < 20; ke++) {
    const pusat: Titik = [(ke % 4) * 95 + antara(random, -15, 25), Math.floor(ke / 4) * 66];
    rimbun(kuas, random, { pusat, jari: [66, 54], jumlah: 330, daun: 7, warna });
  }
  rumput(kuas, random, { dari: 290, jumlah: 1500 });
  const r = antara(random, 80, 104);
  const lekuk = [random.next() * 6, random.next() * 6];
  const lingkar = (bagian: number) =>
    melalui(
      Array.from({ length: 61 }, (_, ke): Titik => {
        // The 61 points make a full turn, the last falling on the first. The wobble uses whole
        // multiples of the angle, 3 and 7, so the outline closes without a step.
        const arah = (ke / 30) * PI;
        const jari = r * bagian * (1 + 0.04 * sin(arah * 3 + lekuk[0]!) + 0.018 * sin(arah * 7 + lekuk[1]! + bagian));
        return [cos(arah) * jari, sin(arah) * jari * 0.74];
      }),
    );
  kuas.di({ asal: [150, 185] }, () => {
    kuas.oval([0, 122], [r * 1.45, 52], { warna: '#d6bd86c0', kabur: 9 });
    const sisi = `M${-r} 0Q${-r} 85 ${-r * 1.2} 122Q0 178 ${r * 1.2} 122Q${r} 85 ${r} 0Z`;
    kuas.isi(sisi, { dari: [-r, 0], ke: [r, 0], warna: KULIT });
    for (let x = -r + 5; x < r; x += antara(random, 3, 9)) {
      kuas.garis(
        `M${x} 20q${antara(random, -5, 5)} 60 ${x * 0.12} ${antara(random, 75, 112)}`,
        '#1c140c70',
        antara(random, 0.6, 2.2),
      );
    }
    kuas.isi(lingkar(1.04), KULIT[1]!);
    kuas.isi(lingkar(0.97), { dari: [-r, -r], ke: [r, r], warna: ['#f3dfb2', '#d6b377'] });
    kuas.isi(lingkar(0.5), { warna: '#b9814a90', kabur: 6 });
    for (let bagian = 0.04; bagian < 0.95; bagian += antara(random, 0.035, 0.08))
      kuas.garis(lingkar(bagian), '#8c612f70', 0.9);
    kuas.di({ asal: [0, 0], putar: antara(random, -14, 10) }, () => {
      // The tape starts at the left edge, -r, with 4.4 units to a centimetre. With r = 100 the
      // right edge reads about 200 / 4.4 = 45 cm.
      kuas.kotak([-r, -6, r + 180, 13], '#f2c824');
      kuas.garis(
        Array.from({ length: 60 }, (_, ke) => `M${-r + ke * 4.4} -6v${ke % 5 === 0 ? 4.5 : 2.5}`).join(''),
        '#222',
        0.5,
      );
      for (let cm = 5; cm < 60; cm += 5) kuas.teks(String(cm), [-r + cm * 4.4, 5], { ukuran: 6, warna: '#222222' });
    });
  });
}

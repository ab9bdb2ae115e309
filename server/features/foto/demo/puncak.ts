/*
 * Paints close views of what is fixed at the top of a pole or on the lid of a transformer. A stage
 * function paints sky, pole and cross arm and then calls back for the part, which draws in the
 * stage's coordinates without a background of its own; the transformer view paints its own sky and
 * stands alone. Stacks of sheds and the twisted conductor come from shared helpers. A defect is an
 * extra shape, a changed stack or a part left out by an early return, so the order of painting
 * matters.
 */
import { type Random } from '../../../demo/random';
import { type Kuas, type Titik } from '../../../gambar/kuas';
import { antara, langit, LEBAR, TINGGI } from './alam';
import { BAJA, BETON } from './tiang';

// What hangs at the top of a pole, from close by. The middle of the picture is each part's origin.

const PORSELEN = ['#43190f', '#b06a48', '#7a3d27', '#34140c'];
const POLIMER = ['#4d5358', '#c3c9cd', '#8b9297', '#3d4246'];
const SERAT = ['#6d5a3c', '#d9c79c', '#8b744c'];
const LUMUT = ['#8d8a5a90', '#4f5a2c90', '#b3a78190'];
const KUNINGAN = ['#c79a4b', '#f0d28d', '#8f6a2c'];
const TEMBAGA = '#c8702c';

/** The cross arm in front of the sky, and on it what the photo is about: at the origin, or `kiri` to the left of it. */
export function puncak(kuas: Kuas, random: Random, bagian: () => void, kiri = 0) {
  langit(kuas, random, TINGGI);
  // `kiri` is added in photo units, before any scaling. To centre the clamp, 62 to the left of the
  // origin, it takes about 62 * 1.2 = 74.
  kuas.di({ asal: [150 + kiri, 200], putar: antara(random, -5, 5), skala: antara(random, 1.15, 1.3) }, () => {
    kuas.kotak([66, 10, 40, 300], { dari: [66, 0], ke: [106, 0], warna: BETON });
    kuas.kotak([-LEBAR, 50, LEBAR * 2, 17], { dari: [0, 50], ke: [0, 67], warna: ['#c2c9ce', '#8b949b', BAJA] });
    for (const x of [-110, -36, 36, 86, 120]) kuas.oval([x, 58], [3.4, 3.4], '#4a5157');
    bagian();
  });
}

/** A conductor of twisted strands through a point, coming towards the viewer from the left. */
function kawat(kuas: Kuas, asal: Titik) {
  kuas.di({ asal, putar: -24 }, () => {
    kuas.kotak([-700, -4, 1400, 8], { dari: [0, -4], ke: [0, 4], warna: ['#e4e7e9', '#9ba1a6', '#50565b'] });
    const pilin = Array.from({ length: 90 }, (_, ke) => `M${ke * 8 - 360} 4l5 -8`);
    kuas.garis(pilin.join(''), '#3d434890', 0.9);
  });
}

interface Susunan {
  jari: number;
  jumlah: number;
  warna: string[];
  /** The right halves of the middle sheds have broken off. */
  isPecah?: boolean;
}

/** A stack of sheds from its foot at the origin upwards. */
function susunan(kuas: Kuas, { jari, jumlah, warna, isPecah }: Susunan) {
  const cat = { dari: [-jari, 0], ke: [jari, 0], warna } as const;
  // The core is 15 units a shed plus 8, so 5 sheds stand 83 high. In a broken stack it ends 0.1 of
  // the radius to the right of the middle instead of 0.42, so it does not fill the gap left by the
  // missing halves.
  kuas.kotak([-jari * 0.42, -jumlah * 15 - 8, jari * (isPecah ? 0.52 : 0.84), jumlah * 15 + 8], cat, 3);
  for (let ke = 0; ke < jumlah; ke++) {
    // Each shed loses 5 per cent of the foot's radius: the tenth is left with 0.55 of it, and at
    // index 20 the radius would be 0.
    const [r, y] = [jari * (1 - ke * 0.05), -4 - ke * 15];
    const kiri = `M${-r} ${y}Q${-r * 0.8} ${y - 9} 0 ${y - 10}`;
    // The lowest and the highest shed stay whole, so it takes at least three sheds for one to be
    // broken.
    if (!isPecah || ke === 0 || ke === jumlah - 1) {
      kuas.isi(`${kiri}T${r} ${y}Q0 ${y + 7} ${-r} ${y}Z`, cat);
      continue;
    }
    // Odd sheds break 5 units further out than even ones. The same string cuts the shape and draws
    // the pale edge, so the two stay aligned.
    const tepi = `l${2 + (ke % 2) * 5} 3l-6 5l7 5`;
    kuas.isi(`${kiri}${tepi}L-3 ${y + 5}Z`, cat);
    kuas.garis(`M0 ${y - 10}${tepi}`, '#f6ecd9', 3.2);
  }
}

type KeadaanIsolator = 'baik' | 'pecah' | 'flek' | 'kotor' | 'lepas' | 'rantas' | 'layang' | 'klem' | 'panas';

/** Three pin insulators with the conductors tied to their heads. Something is wrong with the middle one, or beside it. */
export function isolatorTumpu(kuas: Kuas, keadaan: KeadaanIsolator, random: Random) {
  const lepas = keadaan === 'lepas';
  // The middle insulator comes last, so that nothing belonging to its neighbours can cover the
  // defect.
  for (const x of [-128, 128, 0]) {
    kuas.di({ asal: [x, 50] }, () => {
      kuas.kotak([-4, -14, 8, 34], BAJA, 1);
      susunan(kuas, { jari: 33, jumlah: 5, warna: PORSELEN, isPecah: x === 0 && keadaan === 'pecah' });
      if (x === 0) cacatIsolator(kuas, random, keadaan);
    });
    const isTerikat = x !== 0 || !lepas;
    // A loose conductor drops from -38 to 34, just above the arm at 50.
    kawat(kuas, isTerikat ? [x, -38] : [26, 34]);
    // The factor 0.45 is close to the tangent of 24 degrees, so the ties follow the slope that
    // `kawat` gives the conductor.
    if (isTerikat)
      kuas.garis([-14, -8, 4, 10].map((dx) => `M${x + dx} ${-30 - dx * 0.45}l5 -15`).join(''), '#f4f6f7', 2.4);
  }
  if (lepas) kuas.garis('M-9 -34q-26 -20 -32 4t-14 30q-2 22 10 14M9 -36q22 -28 30 -6t-10 20', '#f4f6f7', 2.4);
  if (keadaan === 'rantas') serabut(kuas, random);
  if (keadaan === 'klem' || keadaan === 'panas') klem(kuas, keadaan);
  if (keadaan === 'layang') layangLayang(kuas);
}

function cacatIsolator(kuas: Kuas, random: Random, keadaan: KeadaanIsolator) {
  if (keadaan === 'flek') {
    kuas.oval([8, -36], [14, 40], { warna: '#0a0706a0', kabur: 6 });
    kuas.garis('M4 -72l7 13l-6 11l9 14l-7 12l6 20', '#f5e3b8', 1.8);
  }
  if (keadaan === 'kotor') {
    for (let ke = 0; ke < 34; ke++) {
      const pusat = [antara(random, -19, 19), antara(random, -72, -4)] as const;
      kuas.oval(pusat, [antara(random, 3, 9), antara(random, 2, 5)], random.pick(LUMUT));
    }
  }
}

/** Broken strands that stand off the conductor. */
function serabut(kuas: Kuas, random: Random) {
  // This point lies on the middle conductor: from (0, -38), going 62 to the left at 24 degrees
  // drops about 28, to -10. `klem` relies on the same place.
  kuas.di({ asal: [-62, -10], putar: -24 }, () => {
    for (let ke = 0; ke < 22; ke++) {
      const x = antara(random, 24, 62) * (ke % 2 ? 1 : -1);
      kuas.garis(`M${-x / 5} 0q${x * 0.5} 0 ${x} ${antara(random, -34, 30)}`, ke % 3 ? '#dfe3e6' : '#5d6368', 1.8);
    }
  });
}

/** A clamp that joins two conductors, sound or discoloured by heat. */
function klem(kuas: Kuas, keadaan: 'klem' | 'panas') {
  kuas.garis('M-66 -8Q-60 60 -74 210', '#2b2f33', 7);
  kuas.di({ asal: [-62, -10], putar: -24 }, () => {
    const warna = keadaan === 'klem' ? ['#f0f2f3', '#a2a9ae', '#666d72'] : ['#b9794a', '#4a2b26', '#1c1a2c'];
    kuas.kotak([-24, -13, 48, 27], { dari: [0, -13], ke: [0, 14], warna }, 4);
    for (const x of [-13, 13]) kuas.oval([x, 0], [5.5, 5.5], keadaan === 'klem' ? '#70777c' : '#2b1712');
    if (keadaan === 'panas') kuas.oval([0, 0], [38, 17], { warna: '#1a0d0890', kabur: 7 });
  });
}

function layangLayang(kuas: Kuas) {
  kuas.garis('M-72 -8Q-30 40 -84 96T-60 190', '#e8e2d0', 1.2);
  kuas.di({ asal: [-74, 22], putar: 22 }, () => {
    kuas.isi('M0 -58L40 -8L0 62L-40 -8Z', '#d63a2f');
    kuas.isi('M0 -58L40 -8H0ZM0 62L-40 -8H0Z', '#f4c531');
    kuas.garis('M0 -58V62M-40 -8H40', '#6b4a2a', 2);
    kuas.isi('M0 62l-12 26l10 -4l-2 24l16 -26l-9 3Z', '#2f6fb3');
  });
}

/** A fuse cutout on its bracket. */
export function fco(kuas: Kuas, keadaan: 'baik' | 'dijumper' | 'rusak' | 'salah') {
  kawat(kuas, [-20, -112]);
  kuas.garis('M-4 -108Q10 -100 8 -88M14 84Q0 120 6 240', '#2b2f33', 5);
  kuas.isi('M-62 60V4H-8v10h-44V60Z', BAJA);
  kuas.di({ asal: [-14, 76], putar: 8 }, () => susunan(kuas, { jari: 22, jumlah: 10, warna: PORSELEN }));
  kuas.garis('M4 -86H50M-8 82H40', '#c3a04a', 9);
  const isTerbuka = keadaan === 'rusak';
  // With a jumper there is no fuse tube: the wire joins the two contacts and the drawing ends
  // here.
  if (keadaan === 'dijumper')
    return kuas.garis('M48 -86Q78 0 38 82M48 -86q-10 -8 -14 3M38 82q-14 10 -16 -4', TEMBAGA, 4.5);
  // The origin is the lower contact, so the tube turns about it: 4 degrees leaves it nearly
  // upright with its head at the upper contact, and 154 lets it hang down.
  kuas.di({ asal: [38, 82], putar: isTerbuka ? 154 : 4 }, () => {
    kuas.kotak([-7, -166, 14, 166], { dari: [-7, 0], ke: [7, 0], warna: SERAT }, 3);
    kuas.kotak([-9, -174, 18, 16], '#c3a04a', 3);
    kuas.garis('M0 -176a9 9 0 1 1 1 0', '#c3a04a', 3.5);
    if (!isTerbuka) return;
    kuas.oval([0, -70], [13, 56], { warna: '#0c0806e0', kabur: 5 });
    kuas.isi('M-8 -92l6 12l-3 14l7 16l-3 14l9 6V-96Z', '#120c09');
  });
  if (keadaan === 'salah') {
    for (const dx of [-9, -4, 1, 6, 11]) kuas.garis(`M38 84q${dx} 20 ${dx * 1.8} 44t${-dx} 22`, TEMBAGA, 2.6);
  }
}

/** A surge arrester beside the line, with its earth wire. */
export function arrester(kuas: Kuas, keadaan: 'baik' | 'pecah' | 'tidak-ada') {
  kawat(kuas, [0, -104]);
  kuas.kotak([-40, 42, 80, 12], BAJA, 2);
  if (keadaan === 'tidak-ada') {
    kuas.garis('M2 -104q30 24 12 52t10 34', '#2b2f33', 4);
    kuas.oval([0, 48], [5, 4], '#16191b');
    return;
  }
  kuas.garis('M0 -102V-84M0 54Q-10 120 4 240', '#2b2f33', 4);
  const isPecah = keadaan === 'pecah';
  // Eight sheds stand 128 high on the bracket at 42, so the top is at -86 and covers the end of
  // the lead at -84.
  kuas.di({ asal: [0, 42] }, () => susunan(kuas, { jari: 27, jumlah: 8, warna: POLIMER, isPecah }));
  if (isPecah) kuas.oval([8, -20], [13, 46], { warna: '#0d0a09b0', kabur: 5 });
}

/** The bushings on the lid of a transformer. */
export function bushing(kuas: Kuas, random: Random, isRetak = false) {
  langit(kuas, random, TINGGI);
  kuas.di({ asal: [150, 290], skala: 1.6 }, () => {
    kuas.kotak([-200, 0, 400, 16], { dari: [0, 0], ke: [0, 16], warna: ['#dfe5e9', '#98a3ab'] });
    kuas.kotak([-200, 16, 400, 90], { dari: [0, 16], ke: [0, 100], warna: ['#7e8a93', '#a9b4bc'] });
    for (const x of [-76, 76, 0]) {
      kuas.oval([x, 2], [27, 6], '#5b646b');
      kuas.garis(`M${x} -92Q${x + 4} -150 ${x - 30} -230`, '#23272b', 5);
      kuas.di({ asal: [x, 0] }, () => susunan(kuas, { jari: 24, jumlah: 5, warna: PORSELEN }));
      kuas.kotak([x - 8, -98, 16, 18], { dari: [x - 8, 0], ke: [x + 8, 0], warna: KUNINGAN }, 2);
    }
    if (!isRetak) return;
    const celah = 'M-8 -82l7 12l-6 12l10 13l-7 13l9 12l-4 14M3 -45l11 -7M-3 -32l-13 5';
    // The crack is drawn twice, wide and pale and then narrow and dark, which leaves a light rim
    // along it. Its path lies around x = 0, so it marks the middle bushing.
    kuas.garis(celah, '#f2e3cd', 3);
    kuas.garis(celah, '#160905', 1.4);
  });
}

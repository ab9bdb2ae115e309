/*
 * Paints demo photos of power distribution equipment: a substation on two poles in a landscape,
 * the inside of a low-voltage board, switching cells and a rating plate. Everything goes back to
 * front onto the given Kuas, so later shapes cover earlier ones, and the order of calls to the
 * given Random decides the picture. The substation nests two coordinate systems, one that zooms
 * the whole scene and one with its origin on the ground between the poles, in which the helpers
 * draw. The other three views fill the frame themselves and use no landscape.
 */
import { type Random } from '../../../demo/random';
import { type Bidang, type Kuas } from '../../../gambar/kuas';
import { antara, LEBAR, pinggirJalan, rimbun, TINGGI } from './alam';
import { BAJA, batangTiang, isolator, KAWAT, rambat } from './tiang';

const CAT_TRAFO = [
  ['#c3cbd0', '#8f9aa2', '#5f6a73'],
  ['#b4c6bd', '#80978c', '#52675e'],
  ['#b3c2d2', '#7d91a7', '#506277'],
];
/**
 * Ordered from dark to light, because `rimbun` picks the index from how much light a leaf gets and
 * lays entry 1 underneath.
 */
const KARAT = ['#4f2410', '#6b2f10', '#8a4417', '#a85a26', '#bd733a'];
const WARNA_FASA = ['#c0392b', '#e5b91e', '#22262a'];

/**
 * `pintu` and `tanpa-papan` are handled inside `lemari`, and the other kinds of damage are painted
 * over the finished parts. State and view are chosen separately: the `trafo` view shows heights
 * from about -199 to -81, so a change to the board lies outside it.
 */
type KeadaanGardu = 'baik' | 'tertutup' | 'minyak' | 'karat-trafo' | 'karat-lemari' | 'pintu' | 'tanpa-papan';

/** What a photo of a substation can be of: the point in its middle, in units of the substation, and how near it is. */
const TAMPAK = {
  gardu: undefined,
  trafo: { tengah: [0, -140], dekat: 2.6 },
  lemari: { tengah: [0, -42], dekat: 4 },
} as const;

/** A substation on two poles, or a part of it from close by. */
export function garduPortal(kuas: Kuas, random: Random, tampak: keyof typeof TAMPAK, keadaan: KeadaanGardu = 'baik') {
  const x = antara(random, 150, 172);
  const { tengah, dekat } = TAMPAK[tampak] ?? { tengah: [(150 - x) / 1.3, -140], dekat: 1 };
  // Solves for the shift that brings the chosen point to (150, 200) after scaling. For the
  // transformer with x = 160, the point is at (160, 382 - 182 = 200), so the shift is 150 - 416 =
  // -266 and 200 - 520 = -320. For the whole view it comes to zero.
  const asal = [150 - (x + tengah[0] * 1.3) * dekat, 200 - (382 + tengah[1] * 1.3) * dekat] as const;
  kuas.di(tampak === 'gardu' ? { asal: [0, 0] } : { asal, skala: dekat }, () => {
    // The landscape is painted inside the zoom, so it grows with the equipment. Its leaf colours
    // are kept for the climbers.
    const warna = pinggirJalan(kuas, random, [235, 275]);
    const cat = random.pick(CAT_TRAFO);
    kuas.di({ asal: [x, 382], skala: 1.3 }, () => {
      kuas.oval([10, 1], [62, 5], { warna: '#0b160880', kabur: 3 });
      rangka(kuas);
      // The base stands at -118, the height of the third beam in `rangka`, so the two numbers must
      // move together. The board has to follow, because it covers the lower end of the
      // transformer's cable.
      kuas.di({ asal: [0, -118] }, () => trafo(kuas, cat));
      lemari(kuas, keadaan);
      if (keadaan === 'minyak') minyak(kuas);
      if (keadaan === 'karat-trafo') karat(kuas, random, [-24, -152, 48, 32]);
      if (keadaan === 'karat-lemari') karat(kuas, random, [-20, -62, 40, 41]);
      if (keadaan !== 'tertutup') return;
      rambat(kuas, random, { x: -38, tinggi: 190, warna });
      rambat(kuas, random, { x: 38, tinggi: 130, warna });
      rambat(kuas, random, { x: -6, tinggi: 80, warna });
    });
  });
}

/** Rust over a part, thickest along its lower edge. */
function karat(kuas: Kuas, random: Random, [kiri, atas, lebar, tinggi]: Bidang) {
  for (let ke = 0; ke < 34; ke++) {
    // The square root crowds the values towards 1, the lower edge: a draw of 0.25 gives 0.5, so
    // about a quarter of the spots land in the upper half.
    const turun = Math.sqrt(random.next());
    const r = antara(random, 0.6, 2.8) * (0.6 + turun);
    const pusat = [antara(random, kiri + r, kiri + lebar - r), atas + r + (tinggi - 2 * r) * turun] as const;
    rimbun(kuas, random, { pusat, jari: [r, r * 0.8], jumlah: 90, daun: 0.5, warna: KARAT });
  }
}

/** Oil that has run down from the lid of the transformer and drips from its beam. */
function minyak(kuas: Kuas) {
  kuas.garis('M-17 -155q1 14 0 26M-8 -155q-1 20 .5 33M13 -155v16', '#1d120490', 1.3);
  kuas.garis('M-13 -155q-1.5 18 0 37', '#1d1204d0', 3);
  kuas.oval([-11, -117], [13, 2.2], '#1d1204e0');
  kuas.garis('M-14 -116v9M-9 -116v15M-3 -116v5', '#1d1204d0', 1.1);
  kuas.oval([-9, -96], [0.9, 1.5], '#1d1204');
}

function rangka(kuas: Kuas) {
  batangTiang(kuas, -38);
  batangTiang(kuas, 38);
  for (const y of [-249, -204, -118, -62])
    kuas.kotak([-46, y, 92, 3.6], { dari: [0, y], ke: [0, y + 4], warna: ['#9aa3ab', BAJA] });
  for (const x of [-22, 0, 22]) {
    isolator(kuas, [x, -249]);
    isolator(kuas, [x, -204], '#b9bfc4');
    kuas.garis(
      `M-140 ${-236 + x * 0.7}Q-60 ${-238 + x * 0.3} ${x} -260Q70 ${-262 + x * 0.3} 140 ${-292 + x * 0.7}`,
      KAWAT,
      0.7,
    );
    // The factor 0.55 brings the wires in from 22 to about 12, where the transformer's insulators
    // stand.
    kuas.garis(`M${x} -260q9 22 0 45M${x + 4} -196Q${x + 5} -178 ${x * 0.55} -167`, KAWAT, 0.7);
    kuas.garis(`M${x + 2} -214l3 18`, '#d8d2c2', 1.7);
  }
}

/** With the middle of its base at the origin. */
function trafo(kuas: Kuas, cat: string[]) {
  kuas.kotak([-21, -36, 42, 36], { dari: [-21, 0], ke: [21, 0], warna: cat }, 1.5);
  kuas.kotak([-23, -38, 46, 2.6], cat[1]!, 0.6);
  for (let x = -27; x <= 25; x += 3.25) {
    kuas.kotak([x, -26, 2.2, 23], { dari: [x, 0], ke: [x + 2.2, 0], warna: [cat[0]!, cat[2]!] }, 0.8);
  }
  kuas.kotak([-6, -34, 12, 6.4], '#e9ebe8', 0.5);
  kuas.garis('M-4.5 -32.4h9M-4.5 -30.8h6M-4.5 -29.2h8', '#33383c', 0.4);
  for (const x of [-12, 0, 12]) isolator(kuas, [x, -38]);
  kuas.garis('M18 -38q14 -9 13 12V56q0 8 -12 8', '#17191b', 2.2);
}

/** The low-voltage board between the poles. */
function lemari(kuas: Kuas, keadaan: KeadaanGardu) {
  kuas.garis('M-8 -22V0M0 -22V0M8 -22V0', '#6f7479', 2.4);
  kuas.kotak([-21, -64, 42, 44], { dari: [-21, 0], ke: [21, 0], warna: ['#dfe2df', '#a9afad'] }, 1);
  kuas.isi('M-24 -63l3 -4h42l3 4Z', '#8b9290');
  kuas.garis('M0 -62V-21M-2.5 -42v5', '#4d5352', 0.6);
  if (keadaan === 'pintu') {
    kuas.kotak([0.5, -62, 19, 40], '#191c1d');
    kuas.garis('M3 -52h14M3 -48h14M5 -52v22M10 -52v22M15 -52v22', '#a85f34', 1.2);
    kuas.isi('M19.5 -61l11 6l3 40l-13 -7Z', { dari: [19, 0], ke: [34, 0], warna: ['#8f9694', '#cdd2d0'] });
    kuas.oval([20, -60], [0.8, 0.8], '#5a2b12');
  } else if (keadaan === 'tanpa-papan') {
    kuas.kotak([4, -58, 12, 12], '#eceeec');
    for (const x of [5, 15]) for (const y of [-57, -47]) kuas.oval([x, y], [0.5, 0.5], '#5b3a22');
  } else {
    kuas.isi('M10 -57l6 10h-12Z', '#e8c42a');
    kuas.isi('M10.5 -54l-2 3.6h1.3l-.6 2.6l2.3 -3.7h-1.3Z', '#1d1d1d');
  }
}

/** The inside of a low-voltage board: three busbars, and fuses with their outgoing cables. */
export function phbtr(kuas: Kuas, random: Random, isDijumper = false) {
  kuas.kotak([0, 0, LEBAR, TINGGI], { dari: [0, 0], ke: [LEBAR, TINGGI], warna: ['#c5cac8', '#878e8c'] });
  kuas.di({ asal: [150, 200], putar: antara(random, -3, 3) }, () => {
    kuas.kotak([-132, -182, 264, 400], { dari: [0, -182], ke: [0, 60], warna: ['#26292a', '#6c7271'] }, 3);
    WARNA_FASA.forEach((warna, fasa) => {
      const y = -146 + fasa * 30;
      kuas.kotak([-122, y, 244, 13], { dari: [0, y], ke: [0, y + 13], warna: ['#e5a172', '#a85a2c', '#6f3718'] });
      kuas.kotak([-114, y, 14, 13], warna);
    });
    const jurusan = random.pick([2, 3]);
    for (let ke = 0; ke < jurusan * 3; ke++) {
      // After three bars comes an extra 0.4 of a step, which groups the bars by feeder. The
      // divisor is the last bar's own position, 5.4 for two feeders and 8.8 for three, so the row
      // runs from -88 to 102 in both cases.
      const x = -88 + (ke + Math.floor(ke / 3) * 0.4) * (190 / (jurusan * 3.4 - 1.4));
      // The remainder picks the busbar this bar is bolted to. The bar also passes over the busbars
      // below that one, and the bolt shows which it joins.
      const y = -140 + (ke % 3) * 30;
      kuas.kotak([x - 3.5, y, 7, 60 - y], { dari: [x - 4, 0], ke: [x + 4, 0], warna: ['#d8925f', '#7c401d'] });
      kuas.oval([x, y + 1], [2.8, 2.8], '#d5d8da');
      // Index 4 is the middle phase of the second feeder, which exists with two feeders as well as
      // three. The flag changes no random draw, so the same seed gives the same board with and
      // without the jumper.
      if (isDijumper && ke === 4) {
        kuas.kotak([x - 9, -38, 18, 70], '#3a3f40');
        kuas.garis(`M${x} -44q-9 6 -4 26t-2 26t6 34M${x - 5} -40h10M${x - 5} 38h10`, '#e08a3c', 3.4);
      } else {
        kuas.kotak([x - 7, -34, 19, 72], '#00000058', 2);
        kuas.kotak([x - 9, -38, 18, 68], { dari: [x - 9, 0], ke: [x + 9, 0], warna: ['#fbf8ee', '#c9c3b2'] }, 2);
        kuas.isi(`M${x - 9} -40h18v7h-18ZM${x - 9} 25h18v7h-18Z`, '#9aa0a4');
        kuas.teks('160A', [x, -2], { ukuran: 5.5, warna: '#2a4f8f' });
      }
      kuas.garis(`M${x} 62C${x} 130 ${x * 0.6} 140 ${x * 0.55 + antara(random, -5, 5)} 215`, '#141516', 10);
      kuas.kotak([x - 5.5, 58, 11, 17], WARNA_FASA[ke % 3]!, 2);
    }
  });
}

/** Cells of a switching station: each with its mimic diagram, its lever and a lamp for each phase. */
export function kubikel(kuas: Kuas, random: Random) {
  kuas.kotak([0, 0, LEBAR, TINGGI], { dari: [0, 0], ke: [0, TINGGI], warna: ['#e3e1d8', '#bdbab0', '#6f6c66'] });
  kuas.di({ asal: [antara(random, -30, 10), 0] }, () => {
    // Cells repeat every 130 units and are 127 wide. Whatever the shift between -30 and 10, they
    // span the photo: the first starts at -80 or less and the last ends at 397 or more.
    for (const x of [-90, 40, 170, 300]) {
      kuas.kotak([x, 24, 127, 350], { dari: [x, 0], ke: [x + 127, 0], warna: ['#f1f3f3', '#c9cfd1'] }, 2);
      kuas.kotak([x + 10, 36, 107, 70], '#9aa3a8', 2);
      kuas.kotak([x + 18, 46, 42, 30], '#1c2a33', 2);
      WARNA_FASA.forEach((warna, ke) => kuas.oval([x + 76 + ke * 14, 60], [4.5, 4.5], warna));
      kuas.garis(`M${x + 30} 140h67M${x + 63} 140v24l13 26M${x + 63} 194v40M${x + 55} 164h16`, '#b3261e', 3.5);
      kuas.oval([x + 63, 262], [17, 17], '#3b4247');
      kuas.kotak([x + 59, 238, 8, 46], '#15181a', 3);
      kuas.kotak([x + 34, 306, 58, 20], '#f2c824', 1);
      kuas.teks('20 kV', [x + 63, 321], { ukuran: 13, warna: '#1d1d1d' });
    }
  });
}

/** A transformer's rating plate. It leaves out the figures that differ between substations. */
export function nameplate(kuas: Kuas, random: Random) {
  kuas.kotak([0, 0, LEBAR, TINGGI], { dari: [0, 0], ke: [LEBAR, TINGGI], warna: random.pick(CAT_TRAFO) });
  const isi = [
    ['FREKUENSI', '50 Hz'],
    ['TEGANGAN PRIMER', '20.000 V'],
    ['TEGANGAN SEKUNDER', '400 V'],
    ['IMPEDANSI', '4 %'],
    ['PENDINGINAN', 'ONAN'],
    ['JENIS MINYAK', 'MINERAL'],
    ['KENAIKAN SUHU', '50 / 55 K'],
  ] as const;
  kuas.di({ asal: [150, 200], putar: antara(random, -5, 5) }, () => {
    kuas.kotak([-113, -136, 232, 282], { warna: '#00000070', kabur: 4 });
    kuas.kotak(
      [-116, -140, 232, 280],
      { dari: [-116, -140], ke: [116, 140], warna: ['#c9cdd0', '#f4f5f5', '#aeb3b7'] },
      6,
    );
    kuas.kotak([-100, -118, 200, 36], '#20262b', 2);
    kuas.teks('TRANSFORMATOR DISTRIBUSI', [0, -95], { ukuran: 12.5, warna: '#e8eaeb' });
    isi.forEach(([nama, nilai], ke) => {
      // Seven rows end at -70 + 6 * 27 + 22 = 114. An eighth would end at 141, past the plate's
      // lower edge at 140.
      const y = -70 + ke * 27;
      kuas.garis(`M-100 ${y}h200v22h-200ZM24 ${y}v22`, '#20262b', 0.8);
      kuas.teks(nama, [-38, y + 14.5], { ukuran: 9.5, warna: '#20262b' });
      kuas.teks(nilai, [62, y + 15], { ukuran: 11, warna: '#20262b' });
    });
    for (const x of [-106, 106]) for (const y of [-130, 130]) kuas.oval([x, y], [3.6, 3.6], '#70767b');
  });
}

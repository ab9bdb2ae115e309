/*
 * Lays an instrument over a scene that has already been painted: both exported functions start
 * with a translucent fill over the whole frame, so they must run after the scene. The hand-held
 * meter is built up from its shadow to its display, with the unit deciding its head and leads, and
 * a helper turns the reading into digits. The thermal view derives its glow, its text and its
 * scale from one temperature.
 */
import { type Random } from '../../../demo/random';
import { type Kuas } from '../../../gambar/kuas';
import { antara, LEBAR, TINGGI } from './alam';

const CAT_BADAN = [
  ['#f6c928', '#c99708'],
  ['#d8402f', '#971f14'],
  ['#2f8a6b', '#175640'],
];

/** The seven bars of a digit, and for each digit the bars that are dark. */
const RUAS = ['M3 0h10', 'M16 3v11', 'M16 20v11', 'M3 34h10', 'M0 20v11', 'M0 3v11', 'M3 17h10'];
/**
 * The place in the list is the digit, and each character is an index into `RUAS`: 7 is '012', the
 * top bar and the two on the right.
 */
const ANGKA = ['012345', '12', '01346', '01236', '1256', '02356', '023456', '012', '0123456', '012356'];

/** A hand-held meter that shows a reading: a clamp for currents, with test leads, or with the horn that hears discharges. */
export function alatUkur(
  kuas: Kuas,
  random: Random,
  { nilai, satuan }: { nilai: string; satuan: 'A' | 'V' | 'Ω' | 'dB' },
) {
  kuas.kotak([0, 0, LEBAR, TINGGI], '#10121466');
  const warna = random.pick(CAT_BADAN);
  const badan = { dari: [-60, 0], ke: [60, 0], warna } as const;
  kuas.di({ asal: [150, 215], putar: antara(random, -7, 7) }, () => {
    for (const tepi of [0, 4, 8]) kuas.kotak([-60 + tepi, -86 + tepi, 140 - 2 * tepi, 278 - 2 * tepi], '#00000048', 24);
    if (satuan === 'dB') kuas.isi('M-22 -88L-52 -176H52L22 -88Z', badan);
    else kuas.garis('M-30 -84C-66 -124 -42 -178 0 -182C42 -178 66 -124 30 -84', badan, 19);
    if (satuan === 'A') kuas.garis('M-170 -140Q0 -112 170 -146', '#0e0f10', 24);
    kuas.kotak([-62, -92, 124, 268], badan, 22);
    kuas.kotak([-53, -80, 106, 244], '#2b2e32', 15);
    kuas.oval([0, -34], [29, 29], '#15171a');
    kuas.oval([0, -35], [25, 25], { dari: [-20, -55], ke: [20, -15], warna: ['#5a5f66', '#25282c'] });
    kuas.garis(satuan === 'A' ? 'M-14 -20L14 -50' : 'M14 -20L-14 -50', '#15171a', 9);
    kuas.teks('A~', [32, -60], { ukuran: 10, warna: '#f1f1ec' });
    kuas.teks('V~', [-32, -60], { ukuran: 10, warna: '#f1f1ec' });
    layar(kuas, nilai, satuan);
    for (const x of [-30, 0, 30]) kuas.kotak([x - 11, 94, 22, 11], x === 0 ? '#3d78c2' : '#6d737a', 4);
    for (const [x, cat] of [
      [-22, '#0c0c0c'],
      [22, '#c4271c'],
    ] as const) {
      kuas.oval([x, 138], [9, 9], cat);
      if (satuan === 'V' || satuan === 'Ω') kuas.garis(`M${x} 138q0 70 ${x * 3} 60T${x * 6} -150`, cat, 5);
    }
  });
}

function layar(kuas: Kuas, angka: string, satuan: string) {
  kuas.kotak([-49, 16, 98, 64], { dari: [0, 16], ke: [0, 80], warna: ['#aebba3', '#cfd9c2'] }, 4);
  for (let ke = 0; ke < angka.length; ke++) {
    // A point or comma finds no digit and ends as an empty string, which is drawn as a dot; a
    // minus lights the middle bar. A space would show as 0, because `Number(' ')` is 0.
    const nyala = ANGKA[Number(angka[ke])] ?? (angka[ke] === '-' ? '6' : '');
    const ruas = RUAS.filter((_, nomor) => nyala.includes(String(nomor)));
    const skala = angka.length > 3 ? 0.8 : 1.05;
    // Aligned to the right, with one cell per character, the point included. Four characters start
    // at 33 - 4 * 24 * 0.8 = -43.8, inside the screen's edge at -49; five would start at -63.
    kuas.di({ asal: [33 - (angka.length - ke) * 24 * skala, 30], skala }, () =>
      kuas.garis(nyala ? ruas.join('') : 'M8 34h.1', '#161c15', nyala ? 3.6 : 5),
    );
  }
  kuas.teks(satuan, [39, 68], { ukuran: 13, warna: '#161c15' });
}

const PANAS = ['#2b0a6b', '#6a1391', '#b3217c', '#e3524a', '#f79a2a', '#fde36a', '#fffbe0'];

/** The screen of a thermal camera: what lies under it in cold colours, the hot spot in its middle, and the scale. */
export function termal(kuas: Kuas, suhu: number) {
  kuas.kotak([0, 0, LEBAR, TINGGI], '#1b0758c4');
  // At 85 °C or more there are 42 rings, the last with index floor(41 / 6) = 6, the end of
  // `PANAS`. At 40 °C or less there are still 11.
  const sisa = Math.max(0.25, Math.min(1, (suhu - 25) / 60));
  const cincin = Math.ceil(PANAS.length * 6 * sisa);
  for (let ke = 1; ke < cincin; ke++) {
    const r = 72 * (1 - ke / cincin) ** 1.3;
    kuas.oval([150, 200], [r, r * 1.25], `${PANAS[Math.floor(ke / 6)]}70`);
  }
  kuas.garis('M150 180v14M150 206v14M130 200h14M156 200h14', '#ffffff', 2);
  const teks = (isi: string, x: number, y: number, ukuran = 13) => kuas.teks(isi, [x, y], { ukuran, warna: '#ffffff' });
  kuas.kotak([10, 12, 104, 32], '#000000a0', 5);
  teks(`${suhu.toFixed(1).replace('.', ',')} °C`, 62, 35, 20);
  kuas.kotak([272, 60, 14, 280], { dari: [0, 340], ke: [0, 60], warna: PANAS });
  teks(String(Math.ceil(suhu + 2)), 279, 52);
  teks('24', 279, 356);
}

import { type Random } from '../../../demo/random';
import { type Kuas, type Titik } from '../../../gambar/kuas';
import { antara, DAUN, jalanDesa, latar, rimbun, rumah } from './alam';

export const BETON = ['#d9d7cf', '#aeaca4', '#6f6e69'];
export const BAJA = '#59616a';
export const KAWAT = '#23272b';

/** From the foot of a pole to the wires on it, and from its middle to the outer wires. */
const TINGGI_KAWAT = 262;
const FASA = [-27, 0, 27];

export function batangTiang(kuas: Kuas, x: number) {
  kuas.isi(`M${x - 6} 0L${x - 3.4} -252h6.8L${x + 6} 0Z`, { dari: [x - 6, 0], ke: [x + 6, 0], warna: BETON });
  kuas.isi(`M${x - 6} 0l.3 -24h11.4l.3 24Z`, '#2a2a2ad0');
}

/** A stack of sheds, standing on a point. */
export function isolator(kuas: Kuas, [x, y]: Titik, warna = '#6b3a26') {
  kuas.kotak([x - 1, y - 11, 2, 11], '#3a2a22');
  for (const naik of [3, 6, 9]) {
    kuas.oval([x, y - naik], [3.6 - naik * 0.08, 1.3], warna);
    kuas.oval([x - 1, y - naik - 0.4], [1, 0.35], '#ffffff80');
  }
}

/** A concrete pole with its cross arm, with its foot at the origin. */
function tiang(kuas: Kuas) {
  batangTiang(kuas, 0);
  kuas.garis('M-20 -249L0 -226L20 -249', BAJA, 1.2);
  kuas.kotak([-32, -251, 64, 3.6], { dari: [0, -251], ke: [0, -247], warna: ['#9aa3ab', BAJA] });
  for (const x of FASA) isolator(kuas, [x, -251]);
  kuas.kotak([-4, -84, 8, 11], '#e8c42a');
  kuas.isi('M.8 -83l-2.8 5h1.8l-1 4l3.2 -5.2h-1.8Z', '#b3261e');
}

interface Letak {
  asal: Titik;
  skala: number;
}

/** Three sagging wires from one pole to the next. */
function bentang(kuas: Kuas, dari: Letak, ke: Letak) {
  const ujung = ({ asal: [x, y], skala }: Letak, fasa: number): Titik => [x + fasa * skala, y - TINGGI_KAWAT * skala];
  const rata = (dari.skala + ke.skala) / 2;
  for (const fasa of FASA) {
    const [[x1, y1], [x2, y2]] = [ujung(dari, fasa), ujung(ke, fasa)];
    kuas.garis(`M${x1} ${y1}Q${(x1 + x2) / 2} ${(y1 + y2) / 2 + 22 * rata} ${x2} ${y2}`, KAWAT, 0.25 + 0.55 * rata);
  }
}

const DERET: Letak[] = [
  { asal: [46, 279], skala: 0.1 },
  { asal: [58, 288], skala: 0.22 },
  { asal: [98, 320], skala: 0.6 },
  { asal: [400, 560], skala: 2.1 },
];

/** A row of poles along the road, whose wires pass over the viewer's right shoulder. */
export function saluran(kuas: Kuas, deret = DERET) {
  deret.forEach((letak, ke) => {
    if (ke > 0) bentang(kuas, deret[ke - 1]!, letak);
    kuas.di(letak, () => tiang(kuas));
  });
}

/** One pole from close by: sound, overgrown, or with a lineman on his ladder. */
export function tiangDekat(kuas: Kuas, random: Random, keadaan: 'baik' | 'rusak' | 'kerja') {
  latar(kuas, random);
  rumah(kuas, random, [antara(random, 215, 265), 290]);
  jalanDesa(kuas, random);
  const warna = random.pick(DAUN);
  const dekat: Letak = { asal: [antara(random, 160, 185), 384], skala: antara(random, 1.15, 1.3) };
  rimbun(kuas, random, { pusat: [296, 290], jari: [36, 44], jumlah: 1100, daun: 3, warna });
  kuas.oval([dekat.asal[0] + 16, 385], [26, 3], { warna: '#0b160890', kabur: 2 });
  saluran(kuas, [...DERET.slice(0, 2), { asal: [84, 308], skala: 0.46 }, dekat, { asal: [520, 640], skala: 2.9 }]);
  kuas.di(dekat, () => {
    if (keadaan === 'rusak') {
      kuas.oval([27, -256], [5, 7], { warna: '#000000c0', kabur: 1.5 });
      kuas.garis('M27 -262q10 22 2 44t6 24', KAWAT, 0.8);
      rambat(kuas, random, { x: 0, tinggi: 170, warna });
    }
    if (keadaan === 'kerja') petugas(kuas);
  });
}

/** Vines that climb a pole from its foot. */
export function rambat(
  kuas: Kuas,
  random: Random,
  { x, tinggi, warna }: { x: number; tinggi: number; warna: string[] },
) {
  for (let y = tinggi; y > 0; y -= 11) {
    const r = 5 + (1 - y / tinggi) ** 2 * 17;
    rimbun(kuas, random, { pusat: [x + antara(random, -4, 4), -y], jari: [r, 10], jumlah: 110, daun: 2.6, warna });
  }
}

function petugas(kuas: Kuas) {
  const anakTangga = Array.from({ length: 20 }, (_, ke) => `M${-52 + ke * 2.05} ${-8 - ke * 10}h11`);
  kuas.garis(`M-53 0L-10 -210M-42 0L1 -210${anakTangga.join('')}`, '#d9a514', 1.3);
  kuas.di({ asal: [-14, -178] }, () => {
    kuas.garis('M0 0l1 -12l-3 -12M5 -9l3 -8l-8 -7', '#1f2c44', 5);
    kuas.garis('M-1 -27l2 -14', '#e8641b', 9.5);
    kuas.garis('M3 -42l8 -5l1 -10M0 -41l11 4', '#e8641b', 3.4);
    kuas.garis('M-5 -33h9', '#eef0ea', 1.4);
    kuas.garis('M-6 -26L18 -31', '#202020', 1.2);
    kuas.oval([2, -50], [3.4, 3.8], '#9a6a48');
    kuas.isi('M-2.6 -51a4.4 4.8 0 0 1 8.8 0l1.6 .8h-10.4Z', '#f5f5ee');
  });
}
